import type { Page } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { expect, logIn, openPage, pathOf, pressBack, restart, settled, test, text, top, walkTo } from '../support/app'
import { tapFoot } from '../support/sale'
import { newShopOnRoute, walkToShop } from '../support/visit'

test.beforeEach(({ page }) => walkTo(page, { latitude: 28.1941, longitude: 112.9823 }))

const goBack = (page: Page) => top(page).getByRole('button', { name: '返回' }).tap()

test('a sign-in whose answer is lost counts once, and the list leads back to it', { tag: '@iPhone' }, async ({ page, baseURL }) => {
  await logIn(page)
  const shop = await walkToShop(page, baseURL!)
  await text(page, shop).tap()
  await page.route('**/signin/commit*', route => route.fetch().then(() => route.abort()))
  await tapFoot(page, '签到')
  await expect(text(page, '签退')).toBeVisible()

  await goBack(page)
  await expect(top(page).getByText(`您正在拜访: ${shop}`)).toBeVisible()
  await restart(page, pathOf(page))
  await text(page, '老街小吃').tap()
  await top(page).getByRole('dialog').getByText('确定').tap()
  await expect(top(page).locator('.title-bar')).toContainText(shop)
  await tapFoot(page, '签退')
  await expect(page.getByText('签退成功')).toBeVisible()
})

test('who is still too far away signs in at the door, and passes the next shop by', async ({ page, baseURL }) => {
  const door = { latitude: 28.2, longitude: 112.9823 }
  const shop = await newShopOnRoute(baseURL!, '王建国', door)
  const figures = top(page).locator('.figure')
  const stateOf = (name: string) => top(page).locator('.visit-card', { hasText: name }).locator('.state')
  await logIn(page)
  await openPage(page, 'pages/visit/customer/list')
  await expect(stateOf(shop)).toHaveText('未拜访')
  const [planned, visited, skipped] = (await figures.allTextContents()).map(Number)

  await text(page, shop).tap()
  await tapFoot(page, '签到')
  await expect(top(page).getByRole('dialog')).toContainText(/签到失败.*请在300米以内签到/)
  await text(page, '知道了').tap()
  await walkTo(page, door)
  await tapFoot(page, '签到')
  await tapFoot(page, '签退')
  await text(page, '确定').tap()
  await expect(text(page, '签退')).toBeHidden()
  await goBack(page)

  await text(page, '老街小吃').tap()
  await tapFoot(page, '跳店')
  await text(page, '临时改道').tap()
  await text(page, '确定').tap()
  await expect(text(page, '跳店')).toBeHidden()
  await expect(text(page, '签到')).toBeHidden()
  await goBack(page)
  await expect(stateOf(shop)).toHaveText('已拜访')
  await expect(stateOf('老街小吃')).toHaveText('跳店')
  await expect(figures).toHaveText([planned, visited + 1, skipped + 1].map(String))

  await openPage(page, 'pages/visit/mine/record')
  await expect(top(page).locator('.record-card', { hasText: '老街小吃' })).toContainText(/跳店原因:\s*临时改道/)
})

test('the filter keeps what was chosen, and narrows down the list', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/visit/customer/list')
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
  await openPage(page, `pages/visit/customer/detail?id=${idOf('customer', '东桥食品批发', '好邻居便利店')}`)
  await text(page, '销售流水').tap()
  await expect(rows.nth(2)).toBeVisible()

  await text(page, '筛选').tap()
  await top(page).locator('uni-switch').tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.returned').first()).toContainText('x-')
  await expect(top(page).getByText(/x\d/)).toHaveCount(0)

  await page.route('**/sale/goods/aggr*', route => route.fulfill({ json: { success: false, code: '500', result: null } }), { times: 1 })
  await text(page, '按商品汇总统计').tap()
  await text(page, '知道了').tap()
  await expect(rows).toHaveCount(0)
  await text(page, '刷新').tap()
  await expect(text(page, '净销售金额').nth(2)).toBeVisible()
})

test('a manager plans a day, and finds it saved', async ({ page }) => {
  async function openLastDay() {
    await restart(page, 'pages/visit/saleManager/addVisitPlan')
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
  await expect(page).toHaveURL(/components\/customer\/index/)
  // Both are near, and the first is on the route already.
  for (const name of ['学府食堂', '桃子湖餐厅'])
    await text(page, name).tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.plan-customer').last()).toContainText('桃子湖餐厅')
  await goBack(page)
  await expect(day.locator('.count')).toHaveText('10')

  // Another salesman's month would take the place of this one.
  await goBack(page)
  await text(page, '周强').tap()
  await tapFoot(page, '下一步')
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await text(page, '取消').tap()
  await text(page, '郑伟').tap()
  await tapFoot(page, '下一步')
  await expect(day.locator('.count')).toHaveText('10')
  await tapFoot(page, '确定')
  // In a browser, the address of the home tab has no path if the app has led there.
  await expect(page).toHaveURL(/#\/(?:pages\/home\/index)?$/)

  await expect(await openLastDay()).toHaveText(/芙蓉线.*10/)
})

test('a note keeps its colleagues when their names can\'t be read, and is ticked off', async ({ page }) => {
  const words = `催款${Date.now()}`
  const row = top(page).locator('.note-row', { hasText: words })
  await logIn(page)
  await openPage(page, 'pages/visit/customer/shorthand/list')
  await top(page).getByRole('button', { name: '添加速记' }).tap()
  await top(page).locator('textarea').fill(words)
  await top(page).getByText('@同事').tap()
  await text(page, '周强').tap()
  await text(page, '确认').tap()
  await text(page, '保存').tap()
  await expect(row).toContainText('@周强')

  // Another colleague is a change too, so the app asks before the page is left.
  await row.getByText(words).tap()
  await settled(page)
  await top(page).getByText('@同事').tap()
  await text(page, '吴桂兰').tap()
  await text(page, '确认').tap()
  await pressBack(page)
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await text(page, '确定').tap()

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
