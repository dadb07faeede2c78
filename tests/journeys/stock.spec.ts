import type { Page } from '@playwright/test'
import { backArrow, expect, logIn, loseAnswer, openPage, pathOf, pressBack, restart, settled, test, text, top } from '../support/app'
import { bottleCode, goodsName, MILK_CARTON_CODE, scan } from '../support/barcodes'
import { searchList } from '../support/lists'
import { keyIn, pressKeys, tapFoot, typeOver } from '../support/sale'
import { beginTransfer, distributionOf, sent, switchToBottles } from '../support/stock'
import { swipeLeft } from '../support/thumb'

test.describe.configure({ timeout: 150_000 })
test.use({ actionTimeout: 15_000 })

const COUNT = 'pages/inventoryCheck/add/index'

const tap = (page: Page, words: string) => text(page, words).last().tap()
const tapRow = (page: Page, label: string) => top(page).locator('.form-row', { hasText: label }).tap()
const scanBox = (page: Page) => top(page).locator('.entry input')
const kinds = (page: Page, count: number) => expect(top(page).getByText(`盘点商品: ${count}种`)).toBeVisible({ timeout: 30_000 })

/** Kills the app, and starts it again on this page. */
async function start(page: Page, path: string) {
  await restart(page, `pages/${path}`)
  await settled(page)
}

async function stockOf(page: Page, name: string): Promise<Record<string, number>> {
  await start(page, 'inventory/index')
  return distributionOf(page, name)
}

/** On the page of a line: takes this many boxes from the oldest batch. */
async function takeBatch(page: Page, boxes: string) {
  await tap(page, '批次')
  await top(page).getByRole('textbox').first().tap()
  await keyIn(page, boxes)
  await tapFoot(page, '确定')
}

/** A new transfer of two boxes of dated goods, with its line opened. */
async function transferDated(page: Page) {
  await logIn(page)
  await start(page, 'dispatch/list/list?add=true')
  await beginTransfer(page, '主仓库', '城东仓', '晨露纯牛奶')
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '2')
  await top(page).locator('.finish').tap()
  await top(page).getByText('晨露纯牛奶').tap()
}

/** In a new profit/loss bill: its warehouse, and on to the goods. */
async function beginLoss(page: Page) {
  await tapRow(page, '盘点仓库')
  await settled(page)
  await tap(page, '主仓库')
  await top(page).getByLabel('添加商品').tap()
  await top(page).locator('.choosing-row').first().waitFor()
}

/** A new profit/loss bill over two lost boxes of dated goods. */
async function loseDated(page: Page) {
  await logIn(page)
  await start(page, 'inventoryProfitLoss/index?add=true')
  await beginLoss(page)
  await searchList(page, '晨露纯牛奶')
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '-2')
  await top(page).locator('.finish').tap()
}

test.beforeEach(({ page }) => logIn(page, '蒋芳'))

test('a transfer is sent and received', async ({ page }) => {
  const before = await stockOf(page, goodsName(901))
  await start(page, 'dispatch/list/list?add=true')
  await beginTransfer(page, '主仓库', '城东仓', goodsName(901))
  await switchToBottles(page)
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '7')
  await top(page).locator('.finish').tap()
  await tapFoot(page, '发货')
  await expect(page).toHaveURL(/dispatch\/detail/)
  await tapFoot(page, '收货')
  await expect(text(page, '收货')).toHaveCount(0)
  await settled(page)

  expect(await stockOf(page, goodsName(901))).toMatchObject({ 主仓库: before.主仓库 - 7, 城东仓: (before.城东仓 ?? 0) + 7 })
})

test('a saved transfer goes elsewhere at wholesale prices, and a copy of it is sent', async ({ page }) => {
  const tea = '竹影绿茶'
  const worth = (amount: string) => expect(top(page).getByText(`调拨金额:￥${amount}`, { exact: true })).toBeVisible()
  const before = await stockOf(page, tea)
  await start(page, 'dispatch/list/list')
  await top(page).getByText('城东仓 → 李晓明车仓').tap()
  await expect(text(page, '调拨单修改')).toBeVisible()
  await tap(page, '变价调拨')
  await tap(page, '确定')
  // Two cases of tea at 35.28, and five packets of noodles at 6.8.
  await worth('104.56')
  await top(page).getByText(tea).tap()
  await typeOver(top(page).locator('.line-cell', { hasText: '调拨价' }).getByRole('textbox'), '30')
  await tapFoot(page, '确认')
  await worth('94')

  await tapRow(page, '调入仓库')
  await settled(page)
  await tap(page, '主仓库')
  const priced = sent(page, 'dispatch/goods/auto/complete')
  await tap(page, '确定')
  await worth('104.56')
  const saved = sent(page, 'dispatch/save')
  await tapFoot(page, '保存')
  const { inWarehouseId } = await saved
  expect((await priced).goodsInfo).toMatchObject([{ inWarehouseId }, { inWarehouseId }])

  await expect(text(page, '调拨单详情')).toBeVisible()
  await top(page).getByRole('button', { name: '更多', exact: true }).tap()
  await tap(page, '复制')
  await expect(text(page, '调拨单新增')).toBeVisible()
  await tapFoot(page, '发货并收货')
  await expect(text(page, '取消生效')).toBeVisible()
  expect(await stockOf(page, tea)).toMatchObject({ 主仓库: before.主仓库 + 30, 城东仓: before.城东仓 - 30 })
  await start(page, 'dispatch/list/list')
  await expect(top(page).locator('.row', { hasText: '城东仓 → 主仓库' })).toHaveText([/已收货.*变价调拨.*¥104.56/, /待发货.*变价调拨.*¥104.56/])
})

/** How to begin each type of bill, up to the choice of its goods, the button that books it, and the path of that request. */
const BILLS: Record<string, { list: string, begin: (page: Page) => Promise<void>, button: string, path: string }> = {
  'a transfer': { list: 'dispatch/list/list', begin: page => beginTransfer(page, '主仓库', '城东仓', '清泉天然水'), button: '发货', path: 'dispatch/save' },
  'a profit/loss bill': { list: 'inventoryProfitLoss/index', begin: beginLoss, button: '生效', path: 'loss/save' },
  'a count': { list: 'inventoryCheck/list/index', begin: page => tap(page, '选择商品'), button: '一键生效', path: 'inventory/quick/active' },
}

for (const [name, { list, begin, button, path }] of Object.entries(BILLS)) {
  test(`a quantity that wasn't confirmed isn't left out of ${name} without a word`, async ({ page }) => {
    await start(page, `${list}?add=true`)
    await begin(page)
    const fields = top(page).locator('.choosing-row').getByRole('textbox')
    await fields.nth(0).tap()
    await keyIn(page, '3')
    await fields.nth(1).tap()
    await pressKeys(page, '4')
    await backArrow(page).tap()
    await tapFoot(page, button)
    await tap(page, '去加入')
    await expect(fields.nth(1)).toHaveText('4')
    await top(page).locator('.finish').tap()
    await tap(page, '加入')
    const saved = sent(page, path)
    await tapFoot(page, button)
    expect((await saved).billDetail).toMatchObject([{ unitQuantity: 3 }, { unitQuantity: 4 }])
  })
}

test('a confirmed quantity that has no id yet doesn\'t stay behind without a word either', async ({ page }) => {
  const ids = '**/sys/sort/gen/id*'
  await start(page, 'dispatch/list/list?add=true')
  await page.route(ids, route => route.abort())
  await beginTransfer(page, '主仓库', '城东仓', goodsName(903))
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '3')
  await tap(page, '知道了')
  await pressBack(page)
  await tap(page, '知道了')
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await tap(page, '取消')
  await page.unroute(ids)
  await pressBack(page)
  await expect(text(page, '调拨数量:3大')).toBeVisible()
})

test('batches that no longer make up the quantity are asked for before a transfer is sent', async ({ page }) => {
  await transferDated(page)
  await takeBatch(page, '2')
  await expect(text(page, '商品详情')).toBeVisible()
  await top(page).getByRole('textbox').first().tap()
  await keyIn(page, '1')
  await tapFoot(page, '确认')
  await expect(text(page, '请录入批次').first()).toBeVisible()
  await expect(text(page, '商品详情')).toBeVisible()
})

test('the batch of a saved transfer is shown, and can be cleared', async ({ page }) => {
  await transferDated(page)
  await takeBatch(page, '2')
  await tapFoot(page, '确认')
  await tapFoot(page, '保存')
  await tapFoot(page, '修改')
  await top(page).getByText('晨露纯牛奶').tap()
  const date = top(page).locator('.line-cell', { hasText: '生产日期' })
  await expect(date).toContainText(/20\d\d-/)
  await top(page).getByRole('button', { name: '清空生产日期' }).tap()
  await expect(date).toContainText('先进先出')
  await tapFoot(page, '确认')
  const saved = sent(page, 'dispatch/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail).toMatchObject([{ billManufactureDate: [] }])
})

test('batches of a loss stay while it is typed anew, and are asked for when they don\'t make it up', async ({ page }) => {
  await loseDated(page)
  await top(page).locator('.good-card').tap()
  await takeBatch(page, '2')
  await expect(text(page, '商品详情')).toBeVisible()
  await typeOver(top(page).getByRole('textbox').first(), '-1')
  await tapFoot(page, '确定')
  await expect(text(page, '请录入批次').first()).toBeVisible()
  await typeOver(top(page).getByRole('textbox').first(), '-2')
  await tapFoot(page, '确定')
  await expect(top(page).locator('.good-card')).toContainText(/生产日期：\s*20/)
})

test('batches that are chosen on the card of a loss must make it up', async ({ page }) => {
  await loseDated(page)
  await takeBatch(page, '3')
  await expect(page.getByText('批次数量合计必须与开单数量一致')).toBeVisible()
  await typeOver(top(page).getByRole('textbox').first(), '2')
  await tapFoot(page, '确定')
  await expect(top(page).locator('.good-card')).toContainText(/生产日期：\s*20/)
})

test('a count is scanned, compared, booked with a shared loss, and undone', { tag: '@iPhone' }, async ({ page }) => {
  const name = goodsName(902)
  const before = await stockOf(page, name)
  await start(page, 'inventoryCheck/list/index?add=true')
  await scanBox(page).tap()
  await scan(page, bottleCode(902))
  await kinds(page, 1)
  await scan(page, bottleCode(902))
  await tap(page, '确定')
  await expect(top(page).getByText('数量:2瓶')).toBeVisible()
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/inventoryCheck\/detail/)
  const detail = pathOf(page)
  await tapFoot(page, '盈亏比对')
  await expect(page).toHaveURL(/comparison/)
  await tapFoot(page, '生成盈亏单')
  await expect(page).toHaveURL(/inventoryProfitLoss\/add/)
  await tap(page, '盈亏金额处理')
  await top(page).getByLabel('添加承担单位').tap()
  await tap(page, '请选择往来单位')
  await top(page).getByText(/物流/).first().tap()
  await top(page).locator('.bearer').getByRole('textbox').first().tap()
  await keyIn(page, '5')
  const saved = sent(page, 'loss/save')
  await tapFoot(page, '生效')
  await expect(page).toHaveURL(/inventoryProfitLoss\/detail/)
  expect((await saved).gainLossFinance[2]).toMatchObject({ financeAmount: 5, otherCompanyName: expect.stringContaining('物流') })
  expect((await stockOf(page, name)).主仓库).toBe(2)

  await openPage(page, detail)
  await tapFoot(page, '一键撤销')
  await tap(page, '确定')
  await expect(text(page, '盘点单修改')).toBeVisible()
  await kinds(page, 1)
  expect(await stockOf(page, name)).toEqual(before)
})

test('a count that was parked and compared too early is finished, and booked as it was scanned', async ({ page }) => {
  await openPage(page, COUNT)
  await scanBox(page).tap()
  await scan(page, bottleCode(907))
  await scan(page, bottleCode(908))
  await kinds(page, 2)
  await page.route('**/costprice/query*', async (route) => {
    const response = await route.fetch()
    const { result, ...answer } = await response.json()
    await route.fulfill({ json: { ...answer, result: result.map((cost: object) => ({ ...cost, costPrice: 2.5 })) } })
  })
  const priced = sent(page, 'costprice/query')
  await top(page).getByRole('button', { name: '刷新成本价' }).tap()
  await expect(top(page).getByText('成本金额: ¥5')).toBeVisible()
  const parked = sent(page, 'cache/save')
  await top(page).getByRole('button', { name: '更多', exact: true }).tap()
  await tap(page, '暂存')
  await expect(page.getByText('草稿保存成功')).toBeVisible()
  const ids = [...await priced, ...(await parked).billDetail].map(({ id }) => id)
  expect(ids).toEqual(Array.from({ length: 4 }, () => expect.stringMatching(/^\d+$/)))

  await start(page, 'inventoryCheck/list/index?add=true')
  await tap(page, '新建')
  await expect(text(page, '盘点单新增')).toBeVisible()
  await top(page).getByRole('button', { name: '更多', exact: true }).tap()
  await tap(page, '调入')
  await top(page).locator('.biz-draft-select .row').tap()
  await kinds(page, 2)
  await tapFoot(page, '保存')
  await tapFoot(page, '盈亏比对')
  await expect(page).toHaveURL(/comparison/)
  await pressBack(page)
  await tapFoot(page, '取消比对')
  await tap(page, '确定')
  await tapFoot(page, '修改')
  await kinds(page, 2)
  await scanBox(page).tap()
  await scan(page, bottleCode(908))
  await tap(page, '确定')
  await expect(top(page).getByText('数量:2瓶')).toBeVisible()
  await tapFoot(page, '一键生效')
  await expect(text(page, '一键撤销')).toBeVisible()
  expect((await stockOf(page, goodsName(908))).主仓库).toBe(2)
})

test('a count is booked from its row in the list', async ({ page }) => {
  await openPage(page, COUNT)
  await scanBox(page).tap()
  await scan(page, bottleCode(906))
  await tapFoot(page, '保存')
  const billNo = await top(page).getByText(/^PD\d+$/).textContent() ?? ''

  await start(page, 'inventoryCheck/list/index')
  const row = top(page).locator('.row', { hasText: billNo.trim() })
  await swipeLeft(page, row)
  await expect(row.getByText('一键生效')).toBeInViewport()
  await row.getByText('一键生效').tap()
  await expect(row).toContainText('盈亏已生效')
  expect((await stockOf(page, goodsName(906))).主仓库).toBe(1)
})

test('a count takes no goods without a quantity, and nothing that was typed for another one', async ({ page }) => {
  const field = (place: number) => top(page).locator('.choosing-row').nth(place).getByRole('textbox')
  await openPage(page, COUNT)
  await tap(page, '选择商品')
  await tap(page, '清泉桶装水')
  await tapFoot(page, '确定')
  await expect(text(page, '请输入数量').first()).toBeVisible()
  await pressBack(page)

  await field(0).tap()
  await keyIn(page, '3')
  await field(1).tap()
  await pressKeys(page, '4')
  await expect(field(1)).toHaveText('4')
  await tapFoot(page, '添加完成')
  await tap(page, '不加入')
  await tap(page, '选择商品')
  await expect(field(1)).toHaveText('录入数量')
  await backArrow(page).tap()
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/detail\/index/)

  await start(page, 'inventoryCheck/list/index?add=true')
  await tap(page, '选择商品')
  await expect(field(1)).toHaveText('录入数量')

  await field(1).tap()
  await pressKeys(page, '4')
  await backArrow(page).tap()
  await tapRow(page, '盘点仓库')
  await tap(page, '城东仓')
  await expect(text(page, '切换仓库将清空数据，是否切换？')).toBeVisible()
})

test('what was typed among the uncounted goods of a warehouse grows by what is scanned', async ({ page }) => {
  await openPage(page, COUNT)
  await tapRow(page, '盘点方式')
  await top(page).locator('.pub-popup').getByText(/^[全整]/).tap()
  await tap(page, '未盘点商品')
  await tap(page, '晨露纯牛奶')
  await top(page).getByRole('textbox').first().tap()
  await keyIn(page, '24')
  await tapFoot(page, '确定')
  await tap(page, '已盘点商品')
  await tap(page, '选择商品')
  await expect(top(page).locator('.cart-bar .count')).toHaveText('1')
  await backArrow(page).tap()
  await scanBox(page).tap()
  await scan(page, MILK_CARTON_CODE)
  await tap(page, '确定')
  await kinds(page, 1)
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail).toMatchObject([{ quantity: 25 }])
})

test('a whole warehouse is saved without a line and with all, as one bill though an answer is lost', async ({ page }) => {
  await openPage(page, COUNT)
  await tapRow(page, '盘点方式')
  await top(page).locator('.pub-popup').getByText(/^[全整]/).tap()
  await loseAnswer(page, 'inventory/save')
  const savedIds = new Set<string>()
  page.on('request', request => request.url().includes('inventory/save') && savedIds.add(request.postDataJSON().id))
  const lost = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  const { id, billDetail } = await lost
  expect(billDetail).toEqual([])
  await expect(page).toHaveURL(new RegExp(`detail/index\\?id=${id}`))
  expect(savedIds).toEqual(new Set([id]))

  await tapFoot(page, '修改')
  await tap(page, '未盘点商品')
  await tap(page, '全选')
  await tap(page, '已盘点商品')
  await tap(page, '未盘点商品')
  await tap(page, '转已盘')
  await tap(page, '确定')
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).id).toBe(id)
  expect((await saved).billDetail.length).toBeGreaterThan(1100)
  await expect(page).toHaveURL(new RegExp(`detail/index\\?id=${id}`), { timeout: 30_000 })
})
