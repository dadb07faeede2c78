import type { Locator, Page } from '@playwright/test'
import type { Bill } from '../src/api/bill'
import type { StockTakingBill } from '../src/api/stockTaking'
import { expect, logIn, openPage, pressBack, settled, test, text, top } from './support/app'
import { searchList } from './support/lists'
import { chooseOrder } from './support/order'
import { choose, sheet } from './support/records'
import { keyIn, pressKeys, tapFoot } from './support/sale'
import { beginTransfer, sent } from './support/stock'
import { swipeLeft } from './support/thumb'

/** Another warehouse that has plenty of all goods. */
const OTHER = '城东仓'

const row = (page: Page, label: string) => top(page).locator('.form-row').filter({ hasText: label }).first()

function beginAt(address: string) {
  return async (page: Page) => {
    await openPage(page, address)
    await text(page, '阳光超市').tap()
    await top(page).locator('.goods-row').getByRole('textbox').first().tap()
    await keyIn(page, '2')
    await tapFoot(page, '选好了')
  }
}

/** The flavours come from a page of their own, which is told the warehouse. */
async function addFlavours(page: Page) {
  await top(page).getByRole('button', { name: '选择口味' }).first().tap()
  await top(page).getByRole('checkbox', { name: '苹果味' }).tap()
  await top(page).locator('.amount-field').first().getByRole('textbox').tap()
  await keyIn(page, '1')
  await text(page, '均分').tap()
  await tapFoot(page, '加入已选商品')
  await tapFoot(page, '选好了')
}

async function takeOrdered(page: Page, place: number) {
  await top(page).locator('.offer-row').nth(place).getByRole('checkbox').tap()
  await tapFoot(page, '确定')
}

const NEW_BILLS = [
  { what: 'a sale', begin: beginAt('pages/sale/list/list?add=true'), add: addFlavours },
  {
    what: 'a return',
    begin: beginAt('pages/sale/list/list?add=true&billCatId=6'),
    add: addFlavours,
  },
  {
    what: 'an order',
    begin: beginAt('pages/saleOrder/list/list?add=true'),
    add: addFlavours,
    async complete(page: Page) {
      await row(page, '预售主题').tap()
      await text(page, '年货节').tap()
    },
  },
  {
    what: 'a sale against an order',
    async begin(page: Page) {
      await openPage(page, 'pages/sale/list/list?add=true')
      await chooseOrder(page, '活动价、赠品和锁库')
      await takeOrdered(page, 0)
    },
    add: (page: Page) => takeOrdered(page, 1),
  },
]

for (const { what, begin, add, complete } of NEW_BILLS) {
  test(`all goods of ${what} leave from the warehouse that was chosen last`, async ({ page }) => {
    await logIn(page)
    await begin(page)
    await tapFoot(page, '去下单')
    await expect(row(page, '仓库')).toContainText('主仓库')
    await row(page, '仓库').tap()
    // Returns and orders ask for the stock by the sale's request, too.
    const asked = page.waitForRequest('**/bill/sale/goods/stock/query*')
    await text(page, OTHER).tap()
    await asked
    await expect(row(page, '仓库')).toContainText(OTHER)
    await settled(page)

    await pressBack(page)
    await expect(text(page, '已选商品')).toBeVisible()
    await pressBack(page)
    await add(page)
    await tapFoot(page, '去下单')
    await complete?.(page)
    const sent = page.waitForRequest(/\/bill\/sale\/(?:\w+\/)?save/)
    await tapFoot(page, '保存')
    const { warehouseId, billDetail }: Bill = (await sent).postDataJSON()
    expect(billDetail.length).toBeGreaterThan(1)
    expect(billDetail.map(line => line.warehouseId)).toEqual(billDetail.map(() => warehouseId))
  })
}

test('the goods page tells the stock of the warehouse that was chosen on the last page', async ({ page }) => {
  await logIn(page)
  await beginAt('pages/sale/list/list?add=true')(page)
  await pressBack(page)
  const stock = top(page).locator('.goods-row .stock').first()
  const before = (await stock.textContent())!
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await row(page, '仓库').tap()
  await text(page, OTHER).tap()
  await expect(row(page, '仓库')).toContainText(OTHER)
  await pressBack(page)
  await expect(text(page, '已选商品')).toBeVisible()
  await pressBack(page)
  await expect(stock).toContainText('余：')
  await expect(stock).not.toHaveText(before)
})

test('flavours of goods that take no part in the count of a whole warehouse take no part either', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  await choose(page, '盘点方式', '整仓盘点')
  await text(page, '不参与盘点商品').tap()
  await text(page, '选择商品').tap()
  await searchList(page, '蜜语果汁')
  await text(page, '蜜语果汁').tap()
  await tapFoot(page, '选好了')
  const flavours = top(page).getByText(/^蜜语果汁【/)
  await expect(flavours.first()).toBeVisible()
  await text(page, '未盘点商品').tap()
  await expect(top(page).getByText('晨露纯牛奶').first()).toBeVisible()
  await expect(flavours).toHaveCount(0)
})

test('flavours that were counted, or taken out again, stay with the goods that are counted', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  await choose(page, '盘点方式', '整仓盘点')
  await text(page, '未盘点商品').tap()
  await text(page, '蜜语果汁【苹果味】').tap()
  await top(page).getByRole('textbox').first().tap()
  await keyIn(page, '30')
  await tapFoot(page, '确定')
  await top(page).getByLabel('蜜语果汁', { exact: true }).tap()
  await text(page, '转不盘').tap()
  const flavours = top(page).getByText(/^蜜语果汁【/)
  await expect(flavours).toHaveText(['蜜语果汁【苹果味】'])

  await text(page, '不参与盘点商品').tap()
  const grape = top(page).locator('.row', { hasText: '葡萄味' })
  await swipeLeft(page, grape)
  await grape.getByText('删除').tap()
  await expect(flavours).toHaveText(['蜜语果汁【蜜桃味】'])
  await text(page, '选择商品').tap()
  await searchList(page, '晨露纯牛奶')
  await text(page, '晨露纯牛奶').tap()
  await tapFoot(page, '选好了')
  await expect(text(page, '晨露纯牛奶')).toBeVisible()
  await expect(flavours).toHaveText(['蜜语果汁【蜜桃味】'])
})

test('bills that a search hides stay merged when all in sight are taken out', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  await text(page, '合并盘点单').tap()
  const others = top(page).locator('.source-card')
  await expect(others).toHaveCount(2)
  const [number] = (await others.first().textContent())!.match(/PD\d+/)!
  await text(page, '全选').tap()
  await searchList(page, number)
  await expect(others).toHaveCount(1)
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await expect(top(page).getByText(/盘点商品: [1-9]/)).toBeVisible()
})

test('a saved count knows which bills were merged into it, and takes their goods once', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  const others = top(page).locator('.source-card')
  /** What is saved after a tap on a bill, or on all. */
  async function savedWith(tapped: Locator) {
    await text(page, '合并盘点单').tap()
    await expect(others).toHaveCount(2)
    await tapped.tap()
    await tapFoot(page, '确定')
    const saved = sent(page, 'inventory/save')
    await tapFoot(page, '保存')
    const { ids, billDetail }: StockTakingBill = await saved
    return { ids, lines: billDetail.map(({ billNo, goodsId, quantity }) => ({ billNo, goodsId, quantity })) }
  }
  const first = await savedWith(others.first())
  await tapFoot(page, '修改')
  const both = await savedWith(text(page, '全选'))
  expect(both.ids).toHaveLength(2)
  expect(both.lines.filter(({ billNo }) => billNo === first.lines[0].billNo)).toEqual(first.lines)
})

/** From the page of the goods: two boxes, and back to the bill. */
async function takeTwo(page: Page) {
  await top(page).locator('.choosing-row').getByRole('textbox').first().tap()
  await keyIn(page, '2')
  await top(page).locator('.finish').tap()
}

const STOCK_BILLS = [
  {
    what: 'a transfer',
    warehouse: '调出仓库',
    async begin(page: Page) {
      await openPage(page, 'pages/dispatch/list/list?add=true')
      await beginTransfer(page, '主仓库', '冷库', '晨露纯牛奶')
    },
    async stockOf(page: Page) {
      await top(page).getByText('晨露纯牛奶').tap()
      const stock = await top(page).getByText('余：').textContent()
      await pressBack(page)
      return stock
    },
  },
  {
    what: 'a profit/loss bill',
    warehouse: '盘点仓库',
    async begin(page: Page) {
      await openPage(page, 'pages/inventoryProfitLoss/index?add=true')
      await row(page, '盘点仓库').tap()
      await sheet(page).getByText('主仓库').tap()
      await top(page).getByLabel('添加商品').tap()
      await searchList(page, '晨露纯牛奶')
    },
    stockOf: (page: Page) => top(page).getByText('账面库存：').textContent(),
  },
]

for (const { what, warehouse, begin, stockOf } of STOCK_BILLS) {
  test(`the lines of ${what} tell the stock of the warehouse that was chosen last`, async ({ page }) => {
    await logIn(page)
    await begin(page)
    await takeTwo(page)
    const before = await stockOf(page)
    await row(page, warehouse).tap()
    await text(page, OTHER).tap()
    await expect(row(page, warehouse)).toContainText(OTHER)
    await settled(page)
    const after = await stockOf(page)
    expect(after).toMatch(/：\d/)
    expect(after).not.toBe(before)
  })
}

test('a unit is taken away while something is being typed for the other one', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/inventoryProfitLoss/index?add=true')
  await row(page, '盘点仓库').tap()
  await sheet(page).getByText('主仓库').tap()
  await top(page).getByLabel('添加商品').tap()
  await top(page).locator('.choosing-row').first().getByRole('textbox').tap()
  await keyIn(page, '-3')
  await top(page).locator('.finish').tap()
  await text(page, '盈亏金额处理').tap()
  await top(page).getByLabel('添加承担单位').tap()
  await text(page, '请选择往来单位').tap()
  await top(page).getByText('顺路物流').first().tap()
  const [amount, days] = [0, 1].map(place => top(page).locator('.bearer').first().getByRole('textbox').nth(place))
  await amount.tap()
  await keyIn(page, '5')
  await top(page).getByLabel('添加承担单位').tap()
  await days.tap()
  await pressKeys(page, '7.')
  await top(page).getByLabel('删除承担单位').last().tap()
  await expect(top(page).locator('.bearer')).toHaveCount(1)
  const saved = sent(page, 'loss/save')
  await tapFoot(page, '生效')
  expect((await saved).gainLossFinance[2]).toMatchObject({ financeAmount: 5, accountingPeriodDays: '7' })
})
