import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { toGcj02 } from '../src/platform/position'
import { expect, logIn, pressBack, test, text, top } from './support/app'
import { key, tapFoot } from './support/sale'
import { newShopOnRoute } from './support/visit'

const PHOTO = 'src/static/img/face.png'
const OUT_OF_TOWN = { latitude: 28.45, longitude: 113.3 }

test.use({ permissions: ['geolocation'], geolocation: { latitude: 28.1975, longitude: 112.977 } })

const goBack = (page: Page) => top(page).getByRole('button', { name: '返回' }).tap()

async function addPhoto(page: Page) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), text(page, '添加图片').first().tap()])
  await chooser.setFiles(PHOTO)
  await expect(top(page).locator('.strip .picture')).toHaveCount(1)
}

/** Walks to a shop that nobody has been to, and opens today's list there. */
async function walkToShop(page: Page, baseURL: string): Promise<string> {
  const shop = await newShopOnRoute(baseURL, '王建国', OUT_OF_TOWN)
  // A browser is told its position in GPS coordinates.
  const shifted = toGcj02(OUT_OF_TOWN)
  await page.context().setGeolocation({ latitude: 2 * OUT_OF_TOWN.latitude - shifted.latitude, longitude: 2 * OUT_OF_TOWN.longitude - shifted.longitude })
  await page.goto('/#/pages/visit/customer/list')
  await text(page, shop).waitFor()
  return shop
}

test.describe('at a shop', () => {
  test('from the list through photo and sale to the records', async ({ page, baseURL }) => {
    test.setTimeout(120_000)
    await page.clock.install()
    await logIn(page)
    const shop = await walkToShop(page, baseURL!)
    const visited = top(page).locator('.figures .figure').nth(1)
    const before = Number(await visited.textContent())

    await text(page, shop).tap()
    await text(page, '拍照').tap()
    await expect(page.getByText('未签到')).toBeVisible()
    await tapFoot(page, '签到')
    // Tapped once more, for the button seemed to do nothing.
    await tapFoot(page, '签退')
    await expect(text(page, '您刚刚签到，是否现在签退？')).toBeVisible()
    await text(page, '取消').tap()

    await text(page, '拍照').tap()
    await addPhoto(page)
    await top(page).locator('textarea').first().fill('端架已摆好')
    await tapFoot(page, '确定')

    await text(page, '访销开单').tap()
    await top(page).locator('.goods-row').getByRole('textbox').first().tap()
    await key(page, '2').tap()
    await key(page, '确定').tap()
    await tapFoot(page, '选好了')
    await tapFoot(page, '去下单')
    await tapFoot(page, '保存')
    await expect(page).toHaveURL(/sale\/detail\/detail/)
    await goBack(page)

    await page.clock.fastForward(60_000)
    await tapFoot(page, '签退')
    await expect(page.getByText('签退成功')).toBeVisible()
    await goBack(page)
    await expect(visited).toHaveText(String(before + 1))
    await expect(top(page).locator('.visit-card', { hasText: shop })).toContainText('已拜访')

    for (const list of ['mine/record', 'saleManager/busiVisitRecord/busiVisitRecord']) {
      await page.goto(`/#/pages/visit/${list}`)
      await expect(top(page)).toHaveAttribute('data-page', `pages/visit/${list}`)
      const card = top(page).locator('.record-card', { hasText: shop }).filter({ hasText: '备注: 端架已摆好' })
      await expect(card.getByText('开单', { exact: true })).toBeVisible()
      await expect(card.locator('.strip .picture')).toHaveCount(1)
    }
  })

  test('a sign-in whose answer is lost counts once, and the list leads back to it', async ({ page, baseURL }) => {
    await logIn(page)
    const shop = await walkToShop(page, baseURL!)
    await text(page, shop).tap()
    await page.route('**/signin/commit*', route => route.fetch().then(() => route.abort()))
    await tapFoot(page, '签到')
    await expect(page).toHaveURL(/pages\/message/)
    await top(page).locator('.pub-button').last().tap()
    await expect(text(page, '签到失败')).toBeVisible()
    await text(page, '知道了').tap()
    await expect(text(page, '签退')).toBeVisible()

    await goBack(page)
    await expect(top(page).getByText(`您正在拜访: ${shop}`)).toBeVisible()
    // The app is ended and started again.
    await page.reload()
    await text(page, '老街小吃').tap()
    await top(page).getByRole('dialog').getByText('确定').tap()
    await expect(top(page).locator('.title-bar')).toContainText(shop)
    await tapFoot(page, '签退')
    await expect(page.getByText('签退成功')).toBeVisible()
  })
})

test('the filter keeps what was chosen, and narrows down the list', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/visit/customer/list')
  await text(page, '老街小吃').waitFor()
  await text(page, '筛选').tap()
  await text(page, '拜访线路').tap()
  await text(page, '雨花线').tap()
  await text(page, '确认').tap()
  await tapFoot(page, '确定')
  await expect(text(page, '高桥烟酒行')).toBeVisible()
  await expect(text(page, '老街小吃')).toBeHidden()

  await text(page, '筛选').tap()
  await expect(text(page, '雨花线')).toBeVisible()
  await pressBack(page)
  await text(page, '全部').tap()
  await expect(top(page).locator('.visit-card')).toHaveCount(20)
})

test('the sales flow takes its filter, and shows no rows of another view when a question fails', async ({ page }) => {
  const rows = top(page).locator('.flow-goods')
  await logIn(page)
  await page.goto(`/#/pages/visit/customer/detail?id=${idOf('customer', '东桥食品批发', '好邻居便利店')}`)
  await text(page, '销售流水').tap()
  await expect(rows.nth(2)).toBeVisible()

  await text(page, '筛选').tap()
  await top(page).locator('uni-switch').tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.returned').first()).toContainText('x-')
  await expect(top(page).getByText(/x\d/)).toHaveCount(0)

  await page.route('**/sale/goods/aggr*', route => route.fulfill({ json: { success: false, code: '500', result: null } }), { times: 1 })
  await text(page, '按商品汇总统计').tap()
  await expect(rows).toHaveCount(0)
  await text(page, '按商品汇总统计').tap()
  await expect(text(page, '净销售金额').nth(2)).toBeVisible()
})

test('a manager plans a day, and finds it saved', async ({ page }) => {
  async function openLastDay() {
    await page.goto('about:blank')
    await page.goto('/#/pages/visit/saleManager/addVisitPlan')
    await tapFoot(page, '下一步')
    await text(page, '郑伟').tap()
    await tapFoot(page, '下一步')
    await expect(top(page).locator('.day').nth(28)).toBeAttached()
    return top(page).locator('.day').last()
  }

  await logIn(page)
  const day = await openLastDay()
  await day.locator('.route').tap()
  await top(page).locator('.pub-popup').getByText('休息').tap()
  await top(page).locator('.pub-popup').getByText('芙蓉线').tap()
  await expect(day.locator('.count')).toHaveText('9')
  await top(page).locator('.pub-popup').getByText('确定').tap()

  await day.locator('.count').tap()
  await tapFoot(page, '添加客户')
  await expect(top(page)).toHaveAttribute('data-page', 'pages/components/customer/index')
  // Both are near, and the first is on the route already.
  for (const name of ['学府食堂', '桃子湖餐厅'])
    await text(page, name).tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.plan-customer').last()).toContainText('桃子湖餐厅')
  await goBack(page)
  await expect(day.locator('.count')).toHaveText('10')
  await tapFoot(page, '确定')
  await expect(top(page)).toHaveAttribute('data-page', 'pages/home/index')

  await expect(await openLastDay()).toHaveText(/芙蓉线.*10/)
})

test('a note keeps its colleagues when their names can\'t be read, and is ticked off', async ({ page }) => {
  const words = `催款${Date.now()}`
  const row = top(page).locator('.note-row', { hasText: words })
  await logIn(page)
  await page.goto('/#/pages/visit/customer/shorthand/list')
  await top(page).getByRole('button', { name: '添加速记' }).tap()
  await top(page).locator('textarea').fill(words)
  await top(page).getByText('@同事').tap()
  await text(page, '周强').tap()
  await text(page, '确认').tap()
  await text(page, '保存').tap()
  await expect(row).toContainText('@周强')

  await page.route('**/operator/listPage*', route => route.fulfill({ json: { success: false, code: '500', message: '服务器忙' } }))
  await row.getByText(words).tap()
  await expect(top(page).getByText('服务器忙')).toBeVisible()
  await top(page).locator('.pub-button').last().tap()
  await top(page).locator('textarea').fill(`${words}，已约周五`)
  await text(page, '保存').tap()
  await expect(row).toContainText(/@周强.*已约周五/)

  await row.getByRole('checkbox').tap()
  await expect(row).toBeHidden()
  await text(page, '完结').tap()
  await expect(row).toBeVisible()
})

test('a revisit wants its photos, and is sent again once its warning is confirmed', async ({ page }) => {
  const sent: { ignoreError: boolean }[] = []
  await page.route('**/activity/visit/record/save*', (route) => {
    const handles = sent.push(route.request().postDataJSON()) === 1 ? [{ handleMsg: '不在回访周期内' }] : []
    return route.fulfill({ json: { success: true, result: { handles } } })
  })
  await logIn(page)
  await page.goto('/#/pages/visit/marketSigning/list')
  await text(page, '高桥烟酒行').tap()
  await tapFoot(page, '确定')
  await expect(page.getByText('堆头照不能为空')).toBeVisible()
  await addPhoto(page)
  await tapFoot(page, '确定')
  await top(page).getByRole('dialog').getByText('确定').tap()
  await expect(page).toHaveURL(/marketSigning\/list/)
  expect(sent).toEqual([{ ...sent[0], ignoreError: false }, { ...sent[0], ignoreError: true }])
})

test('the maps draw pins and a track without any address outside, and replay it', async ({ page }) => {
  await logIn(page)
  const hasMapLibrary = () => page.evaluate(() => 'L' in window)
  expect(await hasMapLibrary()).toBe(false)
  await page.route('**/customer/map/list/query*', route =>
    route.fulfill({ json: { success: true, result: [{ name: '<b>店</b>', latitude: 28.19, longitude: 112.98 }] } }))
  await page.goto('/#/pages/visit/map/customerMap/customerMap')
  await expect(top(page).locator('.map-label')).toHaveText('<b>店</b>')
  await expect(top(page).locator('.map-label')).toBeInViewport()
  expect(await hasMapLibrary()).toBe(true)

  await page.goto('/#/pages/visit/map/staffMap/selectStaff')
  await text(page, '李晓明').tap()
  await tapFoot(page, '确定')
  await text(page, '行动轨迹').tap()
  await top(page).getByRole('button', { name: '前一天' }).tap()
  await expect(top(page).locator('.map-pin img[src$="end.png"]')).toBeInViewport()
  await expect(top(page).locator('.map-track')).toBeInViewport({ ratio: 1 })

  const date = top(page).locator('.map-button', { hasText: /\d{4}-/ })
  const shown = await date.textContent()
  await page.route('**/track/list*', route => route.abort())
  await top(page).getByRole('button', { name: '前一天' }).tap()
  await top(page).locator('.pub-button').last().tap()
  await expect(date).toHaveText(shown!)

  const walker = top(page).locator('.map-pin img[src$="start.png"]')
  const start = await walker.boundingBox()
  await top(page).getByRole('button', { name: '回放' }).tap()
  await expect.poll(() => walker.boundingBox()).not.toEqual(start)
})
