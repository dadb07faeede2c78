import type { Page } from '@playwright/test'
import { expect, logIn, settled, test, top } from './support/app'
import { search } from './support/records'
import { keyIn } from './support/sale'

const sample = (page: Page, name: string) => top(page).getByRole('region', { name })
/** Not the key of the same name on the keyboard, which is still on its way down. */
const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true }).and(page.locator('.pub-button'))

test.beforeEach(async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/components/biz/index')
})

test('bills that pay a part of another one are chosen, typed and spread', async ({ page }) => {
  const chosen = sample(page, '单据-冲抵单据').getByText('已选金额')
  const bills = top(page).getByRole('checkbox').filter({ hasText: '可冲抵余额' })
  const sum = top(page).getByText('本次充抵金额合计')

  // The list gets a customer's market expenses instead of the sample's own bills. None of them is chosen yet.
  await page.route('**/query/offset/bill*', route => route.fallback({
    postData: { ...route.request().postDataJSON(), offsetKind: 4, comegoType: 1, comegoId: '1459844169217636935' },
  }))

  await button(page, '打开冲抵单据').tap()
  await expect(chosen).toContainText('5.61')
  await button(page, '冲抵单据').tap()
  await bills.nth(0).tap()
  await bills.nth(2).getByRole('textbox').tap()
  await keyIn(page, '-3')
  await expect(sum).toContainText('¥91.88')
  // A second tap must not close the page below.
  await button(page, '确定').dblclick()
  await expect(chosen).toContainText('91.88')

  await button(page, '冲抵单据').tap()
  await expect(bills.nth(2)).toBeChecked()
  // A chosen bill that a search hides still counts.
  await search(page, '没有这张单据')
  await expect(bills).toHaveCount(0)
  await button(page, '确定').tap()
  await expect(chosen).toContainText('91.88')
  await button(page, '冲抵单据').tap()
  await button(page, '自动分配').tap()
  await top(page).getByText('按负数单据优先').tap()
  await keyIn(page, '200')
  await expect(sum).toContainText('¥200')
  await button(page, '确定').tap()
  await expect(chosen).toContainText('200')

  await page.route('**/query/offset/bill*', route => route.abort())
  await button(page, '冲抵单据').tap()
  await top(page).getByText('知道了').tap()
  // Nothing is known about the bills, so nothing may be handed back.
  await expect(button(page, '确定')).toBeDisabled()
  await top(page).getByLabel('返回').tap()
  await expect(chosen).toContainText('200')
})

test('each tab of the dealings keeps its own filters, and shows its own rows however late they come', async ({ page }) => {
  await button(page, '打开往来查看').tap()
  const total = top(page).getByText(/^共 .* 条$/)
  await expect(total).toHaveText('共 41 条')

  await top(page).getByText('筛选', { exact: true }).tap()
  await top(page).getByText('商品', { exact: true }).tap()
  await top(page).getByRole('checkbox').filter({ hasText: '100%橙汁' }).tap()
  await button(page, '确定').tap()
  await expect(top(page).getByText('单据状态')).toBeVisible()
  const filtered = page.waitForRequest('**/bill/sale/list/page*')
  await button(page, '确定').tap()
  expect((await filtered).postDataJSON().data).toMatchObject({ goodsIds: [expect.any(String)], state: [3] })
  await settled(page)
  const sales = (await total.textContent())!.trim()

  let answerReceivables = () => {}
  await page.route('**/report/task/realtime*', async (route) => {
    if (route.request().postData()?.includes('view.receivable'))
      await new Promise<void>(resolve => answerReceivables = resolve)
    await route.continue()
  })
  await top(page).getByText('应收账款').tap()
  await top(page).getByText('市场费用').tap()
  await expect(total).toHaveText('共 12 条')
  await expect(top(page).locator('.tab', { hasText: '筛选' })).not.toHaveClass(/lit/)
  answerReceivables()
  await settled(page)
  await expect(total).toHaveText('共 12 条')

  const again = page.waitForRequest('**/bill/sale/list/page*')
  await top(page).getByText('销售开单').tap()
  expect((await again).postDataJSON()).toEqual((await filtered).postDataJSON())
  await expect(total).toHaveText(sales)
})

const YOGHURT = {
  id: '1',
  goodsId: '5331876216019177265',
  warehouseId: '7161655653389532169',
  name: '牧歌酸奶',
  unitType: 1,
  unitQuantity: 2,
  quantity: 48,
  unitAssist: '2箱',
  goodsDetail: {
    baseInfo: {},
    unitList: [
      { unitType: 0, unitName: '杯', convertRelation: 1 },
      { unitType: 2, unitName: '板', convertRelation: 6 },
      { unitType: 1, unitName: '箱', convertRelation: 24 },
    ],
  },
}

/** Opens the batch page from its sample. The fields of `request` replace those that the sample passes to the page. */
async function openBatches(page: Page, request: object) {
  await page.evaluate((request) => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      if (!key.endsWith('batchSelect'))
        return setItem.call(this, key, text)
      Storage.prototype.setItem = setItem
      const stored = JSON.parse(text)
      Object.assign(stored.data.data, request)
      setItem.call(this, key, JSON.stringify(stored))
    }
  }, request)
  await sample(page, '商品-批次选择').getByRole('button', { name: '批次' }).tap()
  await expect(page).toHaveURL(/batch-select/)
}

/** Returns the batches that the user confirms next: the sample logs them to the console. */
async function confirmedBatches(page: Page): Promise<{ quantity: number }[]> {
  const message = await page.waitForEvent('console', message => message.text().startsWith('batchCb'))
  return message.args()[1].jsonValue()
}

test('a quantity is split over the batches in stock, or over any that are entered', async ({ page }) => {
  const fields = top(page).getByRole('textbox')

  await openBatches(page, { good: YOGHURT, stockIn: false })
  await fields.nth(0).tap()
  await keyIn(page, '1')
  await fields.nth(5).tap()
  await keyIn(page, '9')
  await expect(top(page).getByText('1箱1板3杯')).toBeVisible()
  const [billManufactureDate] = await Promise.all([confirmedBatches(page), button(page, '确定').dblclick()])
  expect(billManufactureDate).toMatchObject([{ quantity: 24 }, { quantity: 9 }])

  await openBatches(page, { good: { ...YOGHURT, billManufactureDate }, isSumQuantity: true })
  await button(page, '确定').tap()
  await expect(page.getByText('批次数量合计必须与开单数量一致')).toBeVisible()
  await fields.nth(5).tap()
  await keyIn(page, '18')
  const [entered] = await Promise.all([confirmedBatches(page), button(page, '确定').tap()])
  expect(entered).toMatchObject([{ quantity: 24 }, { quantity: 24 }])
})

test('earlier purchase prices are found by the kind of purchase', async ({ page }) => {
  await button(page, '打开采购历史价格').tap()
  const prices = top(page).locator('.price-row')
  await expect(prices.filter({ hasText: '正常' }).first()).toBeVisible()
  await top(page).getByText('类型', { exact: true }).tap()
  await top(page).getByText('赠送', { exact: true }).first().tap()
  await settled(page)
  await expect(prices.filter({ hasText: '赠送' }).first()).toBeVisible()
  await expect(prices.filter({ hasNotText: '赠送' })).toHaveCount(0)
})
