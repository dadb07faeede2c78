import type { Page, Route } from '@playwright/test'
import { awake, expect, logIn, settled, tab, test, top } from './support/app'

const SERVER = /\/(?:api|prod-api)\//

function answer(route: Route, result: unknown) {
  return route.fulfill({ json: { code: '200', message: '', success: true, result } })
}

function countRequests(page: Page) {
  const seen: string[] = []
  page.on('request', request => SERVER.test(request.url()) && seen.push(request.url()))
  return seen
}

/** Of two quick taps a button drops the second. */
async function press(page: Page, name: string) {
  await page.waitForTimeout(300)
  await top(page).getByRole('button', { name }).tap()
}

test('the newest notice pops up until the server takes a "no"', async ({ page }) => {
  await logIn(page)
  const notice = { id: '1', title: '调价', publishTime: '2024-03-05 09:00:00', msgContent: '<p>下周一</p><p>起涨价</p>' }
  await page.route('**/msg/latest/published*', route => answer(route, notice))
  const declined = ['', 'S_OK']
  await page.route('**/msg/not/notice*', route => answer(route, declined.shift()))
  await page.reload()

  const dialog = top(page).getByRole('dialog')
  await expect(dialog).toContainText('下周一起涨价')
  await page.touchscreen.tap(5, 5)
  await press(page, '不再提示')
  await expect.poll(() => declined.length).toBe(1)
  await expect(dialog).toBeVisible()
  await press(page, '不再提示')
  await expect(dialog).toHaveCount(0)
})

test('hidden figures stay hidden after a restart', async ({ page }) => {
  await logIn(page)
  const board = top(page).locator('.figures').first()
  await expect(board).toContainText(/\d+\s*\.\d\d/)
  await top(page).getByRole('button', { name: '隐藏数据' }).tap()
  await expect(board).not.toContainText(/\d/)
  await page.reload()
  await expect(top(page).getByRole('button', { name: '显示数据' })).toBeVisible()
  await expect(board).toContainText('****')
  await expect(board).not.toContainText(/\d/)
})

test('a chart that comes while another tab is shown fills its card', async ({ page }) => {
  let goOn = () => {}
  const away = new Promise<void>(resolve => goOn = resolve)
  await page.route('**/sale/trend*', async (route) => {
    await away
    await route.fallback()
  })
  await logIn(page)
  await tab(page, '我的').tap()
  await expect(top(page).getByText('关于')).toBeVisible()
  goOn()
  await settled(page)
  await tab(page, '首页').tap()
  await expect.poll(() => top(page).locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
    const middle = canvas.width / 2
    return canvas.getContext('2d')!.getImageData(middle, 0, middle, canvas.height).data.some(Boolean)
  })).toBe(true)
})

test('without network one message says so, and the way to the other tabs is free', async ({ page }) => {
  await logIn(page)
  // The chart comes last.
  await expect(top(page).locator('canvas')).toBeVisible()
  await settled(page)
  await tab(page, '我的').tap()
  await page.route(SERVER, route => route.abort())
  await tab(page, '首页').tap()
  await expect(top(page).getByText('网络异常')).toBeVisible()

  const sent = countRequests(page)
  await top(page).getByText('知道了').tap()
  await tab(page, '应用').tap()
  await expect(top(page).getByText('办公').first()).toBeVisible()
  expect(sent).toEqual([])
})

test('what was missing without network comes once its message is read', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.route(SERVER, route => route.abort())
  await page.reload()
  await expect(top(page).getByText('网络异常')).toBeVisible()
  await page.unroute(SERVER)
  await top(page).getByText('知道了').tap()
  await expect(top(page).locator('.figures').first()).toContainText(/\d/)
})

test('a message that is read while there is still no network isn\'t followed by another one', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.route(SERVER, route => route.abort())
  await page.reload()
  await expect(top(page).getByText('网络异常')).toBeVisible()
  const askedAgain = page.waitForRequest('**/dashboard/data/board*')
  await top(page).getByText('知道了').tap()
  await askedAgain
  await settled(page)
  await expect(page.getByText('网络异常')).toHaveCount(0)
})

test('common functions are arranged, survive a failed save and show on the home tab', async ({ page }) => {
  await logIn(page, '赵小兵')
  await top(page).getByRole('button', { name: '设置常用功能' }).tap()
  const cells = top(page).locator('.common-apps .cell')
  await expect(cells.first()).toBeVisible()
  const [first, second, ...others] = await cells.allInnerTexts()

  await awake(page)
  const finger = await page.context().newCDPSession(page)
  const [from, to] = await Promise.all([0, 1].map(async (index) => {
    const box = (await cells.nth(index).boundingBox())!
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  }))
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] })
  await expect(async () => {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [to] })
    await expect(top(page).locator('.common-apps .target')).toHaveText(second, { timeout: 100 })
  }).toPass()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  const arranged = [second, first, ...others]
  await expect(cells).toHaveText(arranged)

  await page.route('**/function/save*', route => route.abort(), { times: 2 })
  await top(page).getByText('保存').tap()
  await top(page).getByText('知道了').tap()
  await expect(cells).toHaveText(arranged)
  await top(page).getByText('保存').tap()
  await expect(top(page).locator('.grid .tile')).toHaveText(arranged)
})

test('common functions can be chosen as soon as the saved ones are there', async ({ page }) => {
  await logIn(page)
  const list = '**/function/detail*'
  await page.route(list, route => route.abort())
  await top(page).getByRole('button', { name: '设置常用功能' }).tap()
  await top(page).getByText('知道了').tap()
  const cells = top(page).locator('.common-apps .cell')
  const tiles = top(page).locator('.functions .tile')
  await tiles.first().tap()
  await expect(cells).toHaveCount(0)

  await page.unroute(list)
  await top(page).getByText('刷新').tap()
  await expect(cells.first()).toBeVisible()
  const saved = await cells.count()
  await tiles.first().tap()
  await expect(cells).toHaveCount(saved - 1)
})

test('the apps tab shows the menu in its order and leads to each group', async ({ page }) => {
  const item = (name: string, sortNo: number) => ({ id: name, name, sortNo, path: '/pages/mine/about', hidden: true, meta: { icon: 'none.png' } })
  const group = (name: string, count: number) => ({
    name,
    children: [{ children: Array.from({ length: count }, (_, index) => item(`${name}${count - index}`, count - index)) }],
  })
  const menu = [group('甲', 48), { name: '空', children: [] }, group('乙', 48), group('丙', 2)]
  await page.route('**/sys/user/init*', async (route) => {
    const response = await route.fetch()
    const body = await response.json()
    await route.fulfill({ response, json: { ...body, result: { ...body.result, menu } } })
  })
  await logIn(page)
  await tab(page, '应用').tap()

  const tabs = top(page).getByRole('tab')
  await expect(tabs).toHaveText(['甲', '乙', '丙'])
  await expect(top(page).locator('.tile').first()).toHaveText('甲1')

  await tabs.nth(1).tap()
  const bar = (await top(page).getByRole('tablist').boundingBox())!
  await expect.poll(async () => (await top(page).locator('.group').nth(1).boundingBox())!.y - bar.y).toBeCloseTo(60, 0)
  // The last group is too short to reach the top, and its tab is lit all the same.
  await tabs.nth(2).tap()
  await expect(top(page).getByText('丙2')).toBeInViewport()
  await page.waitForTimeout(600)
  await expect(tabs.nth(2)).toHaveAttribute('aria-selected', 'true')
})

test('a larger font applies at once and outlives the login', async ({ page }) => {
  await logIn(page)
  await tab(page, '我的').tap()
  const row = top(page).getByText('关于我们')
  await expect(row).toHaveCSS('font-size', '16px')
  await top(page).getByText('字号设置').tap()
  await top(page).getByText('大', { exact: true }).tap()
  await expect(row).toHaveCSS('font-size', '18px')

  await top(page).getByText('退出登录').tap()
  await top(page).getByRole('button', { name: '确定' }).tap()
  await expect(page).toHaveURL(/login/)
  await logIn(page)
  await tab(page, '我的').tap()
  await expect(row).toHaveCSS('font-size', '18px')
})

test('an account is cancelled only with the code of its phone', async ({ page }) => {
  const sent: unknown[] = []
  await page.route('**/regist/logoff*', (route) => {
    sent.push(route.request().postDataJSON())
    return answer(route, null)
  })
  await logIn(page, '赵小兵')
  await page.goto('/#/pages/mine/cancelAccount')
  const confirm = () => press(page, '确定')
  const code = top(page).locator('input').last()

  await code.fill('123456')
  await confirm()
  await expect(top(page).getByText('请先获取验证码')).toBeVisible()
  await top(page).getByText('获取验证码', { exact: true }).tap()
  await expect(top(page).getByText(/获取验证码\(\d+\)/)).toBeVisible()
  await code.fill('12345')
  await confirm()
  await expect(top(page).getByText('请输入6位验证码')).toBeVisible()
  await code.fill('123456')
  await confirm()
  await top(page).getByText('取消').tap()
  await confirm()
  expect(sent).toEqual([])
  await expect(top(page).getByText('数据不可恢复')).toBeVisible()
  await confirm()
  await top(page).getByText('退出登录').tap()
  await expect(page).toHaveURL(/login/)
  expect(sent).toMatchObject([{ mobile: '13800000004', code: '123456' }])
})
