import { idOf } from '../backend/kit/make'
import { expect, logIn, openPage, settled, test, text, top } from './support/app'
import { fillGoods } from './support/goods'
import { enterFee } from './support/money'
import { choose, row, tap } from './support/records'
import { keyIn, tapFoot } from './support/sale'
import { sent } from './support/stock'

// The server's answers don't have every field that a page needs. The app must work out the missing ones by itself.

test.beforeEach(({ page }) => logIn(page))

test('a count names the bills whose lines it has taken over', async ({ page }) => {
  await openPage(page, 'pages/inventoryCheck/add/index')
  await tap(page, '合并盘点单')
  await top(page).locator('.source-card').filter({ hasText: '经手人' }).first().tap()
  await tapFoot(page, '确定')
  await expect(top(page).getByText(/盘点商品: [1-9]/)).toBeVisible()
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).ids).toEqual([expect.stringMatching(/^\d+$/)])
})

test('a flavour keeps its value when its difference is entered in another unit', async ({ page }) => {
  await openPage(page, 'pages/inventoryProfitLoss/index?add=true')
  await row(top(page), '盘点仓库').tap()
  await settled(page)
  await tap(page, '主仓库')
  await top(page).getByLabel('添加商品').tap()
  await text(page, '多口味').first().tap()
  const flavour = top(page).locator('.flavour').first()
  await flavour.locator('.unit').tap()
  await top(page).locator('.pub-popup').getByText(/^瓶/).tap()
  await flavour.getByRole('textbox').tap()
  await keyIn(page, '3')
  await tapFoot(page, '加入已选商品')
  await top(page).locator('.finish').tap()
  const saved = sent(page, 'loss/save')
  await tapFoot(page, '保存')
  const [{ unitPrice, unitAmount }] = (await saved).billDetail
  expect(unitPrice).toBeGreaterThan(0)
  expect(unitAmount).toBeCloseTo(3 * unitPrice, 1)
})

test('goods of the standard library keep the unit that their form begins with', async ({ page }) => {
  await openPage(page, 'pages/good/addEdit/addEdit')
  const code = top(page).getByRole('searchbox')
  await code.fill('6901234567892')
  await code.press('Enter')
  await expect(row(top(page), '名称').locator('input, textarea')).toHaveValue('云脚矿泉水')
  await expect(row(top(page), '条码').locator('input, textarea')).toHaveValue('6901234567892')
})

test('goods of the standard library that bring their units can be priced in each', async ({ page }) => {
  await openPage(page, 'pages/good/addEdit/addEdit')
  const code = top(page).getByRole('searchbox')
  await code.fill('6909876543216')
  await code.press('Enter')
  await expect(row(top(page), '条码')).toContainText('瓶: 6909876543216')
  await fillGoods(page, '北岭苏打水')
  await tap(page, '价格管理')
  await expect(top(page).getByLabel(/^批发价 /)).toHaveCount(2)
})

test('a parked fee bill asks for its new id as all fee bills do', async ({ page }) => {
  await enterFee(page)
  await top(page).getByLabel('更多').tap()
  await tap(page, '暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()
  await top(page).getByLabel('更多').tap()
  await tap(page, '调入')
  const created = page.waitForRequest('**/fee/expense/create?*')
  await top(page).locator('.biz-draft-select .row').first().tap()
  await tap(page, '确定')
  expect((await created).url()).toContain('issync=1&ignoreError=false&tradeActionKind=10')
})

// For an empty list within a record the server writes null. The pages must take that for an empty list.

test('a saved line of dated goods that has no batch says so', async ({ page }) => {
  await openPage(page, `pages/sale/detail/detail?billId=${idOf('sale', '东桥食品批发', '送新货，换回临期和破损的')}`)
  await tap(page, '晨露纯牛奶')
  await tap(page, '批次')
  await expect(text(page, '此处空空如也')).toBeVisible()
  await tapFoot(page, '关闭')
  await expect(text(page, '商品详情')).toBeVisible()
})

test('a count that was saved without a line keeps no others from being merged', async ({ page }) => {
  const begin = () => openPage(page, 'pages/inventoryCheck/add/index')
  await begin()
  await choose(page, '盘点方式', '整仓盘点')
  await tapFoot(page, '保存')
  await expect(text(page, '盘点单详情')).toBeVisible()
  await begin()
  await tap(page, '合并盘点单')
  await expect(top(page).locator('.source-card')).toHaveCount(3)
  await tap(page, '全选')
  await tapFoot(page, '确定')
  await expect(top(page).getByText(/盘点商品: [1-9]/)).toBeVisible()
})

test('a ranking whose settings name no state of bills doesn\'t get the usual one back', async ({ page }) => {
  const openSettings = () => top(page).getByRole('button', { name: '设置', exact: true }).tap()
  const states = top(page).locator('.choice', { hasText: '单据状态' }).locator('.is-checked')
  await openPage(page, 'pages/report/saleRanking/index')
  await openSettings()
  await expect(states).toHaveText('已生效')
  await states.tap()
  await expect(states).toHaveCount(0)
  const asked = sent(page, 'report/task/')
  await tapFoot(page, '保存')
  expect((await asked).condition.states).toEqual([])
  await openSettings()
  await expect(text(page, '单据状态')).toBeVisible()
  await expect(states).toHaveCount(0)
})
