import type { Locator, Page } from '@playwright/test'
import { expect, logIn, test, text, top } from './support/app'
import { debtFound, searchAccounts } from './support/figures'
import { searchList } from './support/lists'
import { chooseCustomer, chooseOrder, openImports } from './support/order'
import { tapFoot, typeOver } from './support/sale'

/** 20 for a box of 24 is 0.8333 a bottle, and 240 of those would be 199.99. */
const agreed = { customer: '湘春路面馆', goods: '山涧纯净水', box: '20', boxes: '10', bottles: '240', amount: 200 }
const returned = { boxes: '9.25', bottles: '222', amount: 185 }

async function open(page: Page, address: string) {
  await page.goto('about:blank')
  await page.goto(address)
}

const cell = (page: Page, label: string) => top(page).locator('.line-cell').filter({ has: page.getByText(label, { exact: true }) }).first()

async function chooseUnit(page: Page, place: Locator, unit: string) {
  await place.locator('.unit').tap()
  await top(page).locator('.pub-popup').filter({ visible: true }).getByText(unit, { exact: true }).tap()
}

async function debtOf(page: Page): Promise<number> {
  await open(page, '/#/pages/report/customerAccounting/list/list')
  await searchAccounts(page, agreed.customer)
  return debtFound(page)
}

/** Takes bottles from the document whose lines are shown, and saves the new bill. Tells its number. */
async function takeBottles(page: Page, bottles: string, amount: number): Promise<string> {
  const offer = top(page).locator('.offer-row')
  await chooseUnit(page, offer, '瓶')
  await typeOver(offer.getByRole('textbox'), bottles)
  await tapFoot(page, '确定')
  await expect(top(page).locator('.sum')).toContainText(amount.toFixed(2))
  await tapFoot(page, '去下单')
  await expect(top(page).locator('.due')).toHaveText(`￥${amount}`)
  await tapFoot(page, '保存并结算')
  await expect(top(page).locator('.settlement-head')).toContainText(`${amount}`)
  await tapFoot(page, '确定')
  await top(page).getByText('确定', { exact: true }).last().tap()
  await expect(top(page).locator('.biz-bill-status')).toHaveText('已保存')
  await expect(top(page).locator('.sums-card')).toContainText(`￥${amount}`)
  return (await top(page).getByText(/^XS?T?H?\d+/).first().textContent())!.trim()
}

/** Changes the only line of the open bill from bottles to boxes, which must cost the same. */
async function putIntoBoxes(page: Page, boxes: string, amount: number) {
  await tapFoot(page, '修改')
  await top(page).locator('.goods-list-item').tap()
  const quantity = cell(page, '数量').or(cell(page, '退货数量'))
  await chooseUnit(page, quantity, '箱')
  await typeOver(quantity.getByRole('textbox'), boxes)
  await expect(top(page).locator('.line-cell').filter({ hasText: '单价' }).first()).toContainText(agreed.box)
  await expect(top(page).locator('.line-cell .sum')).toHaveText(`￥${amount}`)
  await tapFoot(page, '保存')
  await expect(top(page).locator('.sums-card')).toContainText(`￥${amount}`)
}

async function intoEffect(page: Page) {
  for (const [button, state] of [['审核', '已审核'], ['生效', '已生效']]) {
    await tapFoot(page, button)
    await expect(top(page).locator('.biz-bill-status')).toHaveText(state)
  }
}

async function expectListed(page: Page, billNo: string, amount: number) {
  await open(page, '/#/pages/sale/list/list')
  await expect(top(page).locator('.swipe-rows .card').first()).toBeVisible()
  await searchList(page, billNo)
  await expect(top(page).locator('.swipe-rows .card')).toContainText(`¥${amount}`)
}

test.use({ actionTimeout: 20_000 })

test('what a box was ordered for, its bottles are sold, corrected, owed and taken back for', async ({ page }) => {
  test.setTimeout(4 * 60_000)
  await logIn(page)
  const before = await debtOf(page)

  await open(page, '/#/pages/saleOrder/list/list?add=true')
  await chooseCustomer(page, agreed.customer)
  await top(page).locator('.goods-row').getByText(agreed.goods).tap()
  await typeOver(cell(page, '数量').getByRole('textbox'), agreed.boxes)
  await text(page, '指定活动价').tap()
  await typeOver(cell(page, '单价').getByRole('textbox'), agreed.box)
  await tapFoot(page, '加入已选商品')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await top(page).locator('.form-row').filter({ hasText: '预售主题' }).tap()
  await text(page, '年货节').tap()
  await tapFoot(page, '生效')
  const order = (await top(page).getByText(/^DD\d+/).textContent())!.trim()

  await open(page, '/#/pages/sale/list/list?add=true')
  await chooseOrder(page, order)
  const sale = await takeBottles(page, agreed.bottles, agreed.amount)
  await putIntoBoxes(page, agreed.boxes, agreed.amount)
  await intoEffect(page)
  await expectListed(page, sale, agreed.amount)
  expect(await debtOf(page)).toBeCloseTo(before + agreed.amount)

  await open(page, '/#/pages/sale/list/list?add=true&billCatId=6')
  await expect(text(page, '阳光超市')).toBeVisible()
  await openImports(page, '销售单')
  await expect(top(page).locator('.source-card').first()).toBeVisible()
  await searchList(page, sale)
  await top(page).locator('.source-card').tap()
  await tapFoot(page, '下一步')
  const goodsBack = await takeBottles(page, returned.bottles, returned.amount)
  await putIntoBoxes(page, returned.boxes, returned.amount)
  await intoEffect(page)
  await expectListed(page, goodsBack, -returned.amount)
  expect(await debtOf(page)).toBeCloseTo(before + agreed.amount - returned.amount)
})

test('a discount that lowers a set price is in sight', async ({ page }) => {
  await logIn(page)
  await open(page, '/#/pages/saleOrder/list/list?add=true')
  await chooseCustomer(page, '阳光超市')
  await top(page).locator('.goods-row').getByText(agreed.goods).tap()
  await typeOver(cell(page, '数量').getByRole('textbox'), '1')
  await text(page, '指定活动价').tap()
  await typeOver(cell(page, '单价').getByRole('textbox'), '54.5')
  await expect(cell(page, '折扣率')).toContainText('95')
})
