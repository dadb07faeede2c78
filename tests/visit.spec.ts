import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { acceptDate, expect, logIn, loseNetwork, openPage, pressBack, restart, settled, test, text, top, walkTo, watchToasts } from './support/app'
import { addPhoto } from './support/records'
import { keyIn, pressKeys, tapFoot } from './support/sale'
import { walkToShop } from './support/visit'

test.beforeEach(({ page }) => walkTo(page, { latitude: 28.1941, longitude: 112.9823 }))

const goBack = (page: Page) => top(page).getByRole('button', { name: '返回' }).tap()

/** Presses back before the work is saved, and stays when the app asks. */
async function stayOnPage(page: Page) {
  await pressBack(page)
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await text(page, '取消').tap()
}

test('a period of the sales flow that was emptied counts also for who closes the panel', async ({ page }) => {
  const asked = (range: number) => page.waitForRequest(request => request.url().includes('sale/goods/detail') && request.postDataJSON().data.dateRangeKind === range)
  await logIn(page)
  await openPage(page, `pages/visit/customer/salesFlow/list?customerId=${idOf('customer', '东桥食品批发', '好邻居便利店')}`)
  await text(page, '近30天').tap()
  await text(page, '昨天').tap()
  const yesterday = asked(50)
  await top(page).getByRole('button', { name: '确定' }).tap()
  await yesterday
  await text(page, '昨天').tap()
  await top(page).getByRole('button', { name: '清空' }).tap()
  const usual = asked(55)
  await top(page).locator('.pub-filter .tab').first().tap()
  await usual
  await expect(text(page, '近30天')).toBeVisible()
})

test('from the list through photo and sale to the records', async ({ page, baseURL }) => {
  await page.clock.install()
  await logIn(page)
  const shop = await walkToShop(page, baseURL!)
  const visited = top(page).locator('.figures .figure').nth(1)
  const before = Number(await visited.textContent())

  await text(page, shop).tap()
  await text(page, '拍照').tap()
  await expect(page.getByText('未签到')).toBeVisible()
  await tapFoot(page, '签到')
  // The user taps again, since the button seemed to do nothing: by now it is 签退.
  await tapFoot(page, '签退')
  await expect(text(page, '您刚刚签到，是否现在签退？')).toBeVisible()
  await text(page, '取消').tap()

  await text(page, '拍照').tap()
  await addPhoto(page)
  await top(page).locator('textarea').first().fill('端架已摆好')
  await stayOnPage(page)
  await tapFoot(page, '确定')

  await text(page, '访销开单').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/sale\/detail\/detail/)
  await goBack(page)

  // Requests that are still open would time out when the clock leaps ahead by a minute.
  await settled(page)
  await page.clock.fastForward(60_000)
  await tapFoot(page, '签退')
  await expect(page.getByText('签退成功')).toBeVisible()
  await goBack(page)
  await expect(visited).toHaveText(String(before + 1))
  await expect(top(page).locator('.visit-card', { hasText: shop })).toContainText('已拜访')

  for (const list of ['mine/record', 'saleManager/busiVisitRecord/busiVisitRecord']) {
    await openPage(page, `pages/visit/${list}`)
    await expect(top(page)).toHaveAttribute('data-page', `pages/visit/${list}`)
    const card = top(page).locator('.record-card', { hasText: shop }).filter({ hasText: '备注: 端架已摆好' })
    await expect(card.getByText('开单', { exact: true })).toBeVisible()
    await expect(card.locator('.strip .picture')).toHaveCount(1)
  }
})

test('what is sold belongs to the visit, also when that could not be read again after the sign-in', async ({ page, baseURL }) => {
  await logIn(page)
  const shop = await walkToShop(page, baseURL!)
  await text(page, shop).tap()
  await expect(text(page, '签到')).toBeVisible()
  await settled(page)
  await page.route('**/customer/visit/detail*', route => route.abort(), { times: 1 })
  await tapFoot(page, '签到')
  await text(page, '知道了').tap()
  await expect(text(page, '签退')).toBeVisible()
  await expect(text(page, '跳店')).toBeHidden()

  await text(page, '访销开单').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const sent = page.waitForRequest('**/bill/sale/save*')
  await tapFoot(page, '保存')
  expect((await sent).postDataJSON()).toMatchObject({ dataSourceId: expect.stringMatching(/./) })
})

test('quantities that are typed before the sign-in are offered again after it, and their sale belongs to the visit', async ({ page }) => {
  const quantity = top(page).locator('.goods-row').first().getByRole('textbox').first()
  await logIn(page)
  await openPage(page, `pages/visit/customer/detail?id=${idOf('customer', '东桥食品批发', '天心阁茶馆')}`)
  await text(page, '访销开单').tap()
  await quantity.tap()
  await pressKeys(page, '2')
  await goBack(page)
  await tapFoot(page, '签到')
  await expect(text(page, '签退')).toBeVisible()

  await text(page, '访销开单').tap()
  await text(page, '继续').tap()
  await expect(quantity).toHaveText('2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const sent = page.waitForRequest('**/bill/sale/save*')
  await tapFoot(page, '保存')
  expect((await sent).postDataJSON()).toMatchObject({ dataSourceId: expect.stringMatching(/./) })
})

test('a revisit wants its photos, and is sent again once its warning is confirmed', async ({ page }) => {
  const sent: { ignoreError: boolean }[] = []
  page.on('request', request => request.url().includes('visit/record/save') && sent.push(request.postDataJSON()))
  await logIn(page)
  await openPage(page, 'pages/visit/marketSigning/list')
  await text(page, '高桥烟酒行').tap()
  await tapFoot(page, '确定')
  await expect(page.getByText('堆头照不能为空')).toBeVisible()
  await addPhoto(page)
  await stayOnPage(page)
  await tapFoot(page, '确定')
  await expect(top(page).getByRole('dialog')).toContainText('今天不在回访周期')
  await top(page).getByRole('dialog').getByText('确定').tap()
  await expect(page).toHaveURL(/marketSigning\/list/)
  await expect(text(page, '高桥烟酒行')).toHaveCount(0)
  expect(sent).toEqual([{ ...sent[0], ignoreError: false }, { ...sent[0], ignoreError: true }])
})

test('a revisit that has arrived without an answer can be left without a question', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/visit/marketSigning/list')
  await text(page, '阳光超市').tap()
  await addPhoto(page)
  const restoreNetwork = await loseNetwork(page, 'visit/record/save')
  await tapFoot(page, '确定')
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  await pressBack(page)
  await expect(page).toHaveURL(/marketSigning\/list/)
  await expect(text(page, '阳光超市')).toHaveCount(0)
})

test('a manager\'s note keeps its photo, also for the colleague who reads it', async ({ page }) => {
  const title = '冰柜这样摆'
  const note = top(page).locator('.note-row', { hasText: title })
  const photos = top(page).locator('.strip .picture')
  await logIn(page)
  await openPage(page, 'pages/visit/customer/shorthand/list')
  await top(page).getByRole('button', { name: '添加速记' }).tap()
  await text(page, '发文').tap()
  await top(page).locator('.heading input').fill(title)
  await top(page).locator('textarea').fill('见照片')
  await top(page).getByText('附件').tap()
  await addPhoto(page)
  await tapFoot(page, '保存')
  await expect(top(page).getByText('附件 ×1')).toBeVisible()
  await top(page).getByText('@同事').tap()
  await text(page, '吴桂兰').tap()
  await text(page, '确认').tap()
  await text(page, '保存').tap()
  await note.getByText(title).tap()
  await expect(photos).toHaveCount(1)

  await logIn(page, '吴桂兰')
  await openPage(page, 'pages/visit/customer/shorthand/list')
  await note.getByText(title).tap()
  await expect(text(page, '查看速记')).toBeVisible()
  await expect(photos).toHaveCount(1)
})

test('the maps draw pins and a track without any address outside, and replay it', async ({ page }) => {
  await logIn(page)
  const hasMapLibrary = () => page.evaluate(() => 'L' in window)
  expect(await hasMapLibrary()).toBe(false)
  await page.route('**/customer/map/list/query*', route =>
    route.fulfill({ json: { success: true, result: [{ name: '<b>店</b>', latitude: 28.19, longitude: 112.98 }] } }))
  await openPage(page, 'pages/visit/map/customerMap/customerMap')
  await expect(top(page).locator('.map-label')).toHaveText('<b>店</b>')
  await expect(top(page).locator('.map-label')).toBeInViewport()
  expect(await hasMapLibrary()).toBe(true)

  await openPage(page, 'pages/visit/map/staffMap/selectStaff')
  await text(page, '李晓明').tap()
  await tapFoot(page, '确定')
  await text(page, '行动轨迹').tap()
  await top(page).getByRole('button', { name: '前一天' }).tap()
  await expect(top(page).locator('.map-pin img[src$="end@3x.png"]')).toBeInViewport()
  await expect(top(page).locator('.map-track')).toBeInViewport({ ratio: 1 })

  const date = top(page).locator('.map-button', { hasText: /\d{4}-/ })
  const shown = await date.textContent()
  await page.route('**/track/list*', route => route.abort())
  await top(page).getByRole('button', { name: '前一天' }).tap()
  await top(page).locator('.pub-button').last().tap()
  await expect(date).toHaveText(shown!)

  const walker = top(page).locator('.map-pin img[src$="start@3x.png"]')
  const start = await walker.boundingBox()
  await top(page).getByRole('button', { name: '回放' }).tap()
  await expect.poll(() => walker.boundingBox()).not.toEqual(start)
})

test('who asks for a new position indoors reads that there is none, but not each time he opens the list', async ({ page }) => {
  await logIn(page)
  const toasts = await watchToasts(page)
  await page.context().setGeolocation(null)
  await openPage(page, 'pages/visit/customer/list')
  await text(page, '老街小吃').waitFor()
  await settled(page)
  expect(toasts).not.toContain('当前定位失败~')
  await text(page, '重新定位').tap()
  await expect.poll(() => toasts).toContain('当前定位失败~')
})

test('a map without a position says so, but not on the page that has been opened meanwhile', async ({ page }) => {
  await logIn(page)
  const toasts = await watchToasts(page)
  const searches = await page.evaluateHandle(() => {
    const searches: (() => void)[] = []
    navigator.geolocation.getCurrentPosition = (_, failed) => searches.push(() => failed!({ message: '' } as GeolocationPositionError))
    return searches
  })
  const endSearch = () => expect.poll(() => searches.evaluate(all => all.splice(0).map(end => end()).length)).toBe(1)
  await openPage(page, 'pages/visit/map/customerMap/customerMap')
  await top(page).getByLabel('筛选').tap()
  await text(page, '业务员').waitFor()
  await endSearch()
  await settled(page)
  expect(toasts).not.toContain('当前定位失败~')
  await pressBack(page)
  await endSearch()
  await expect.poll(() => toasts).toContain('当前定位失败~')
})

test('a plan can be left while its wheel of months still closes', async ({ page }) => {
  await page.clock.install()
  await logIn(page)
  await text(page, '我的规划').tap()
  await top(page).locator('uni-picker').first().tap()
  await settled(page)
  // The test moves the clock: so the page has gone before the wheel is closed, however busy the machine is.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await acceptDate(page)
  await pressBack(page)
  for (let passed = 0; passed < 150; passed += 30) {
    await page.clock.runFor(30)
    await settled(page)
  }
  await expect(text(page, '常用功能')).toBeVisible()
  await page.clock.runFor(1000)
})

test('each shop is shown its own open bills, also before anybody signs in there', async ({ page }) => {
  await logIn(page)
  for (const shop of ['好邻居便利店', '阳光超市']) {
    await restart(page, `pages/visit/customer/detail?id=${idOf('customer', '东桥食品批发', shop)}`)
    await text(page, '收款').tap()
    await expect(top(page).locator('.open-bill').first()).toContainText(shop)
  }
})
