import type { Page } from '@playwright/test'
import type { Bill, Line, LineStock } from '../../src/api/bill'
import type { OffsetRow } from '../../src/api/offsetBill'
import { round, sumBy } from 'es-toolkit'
import { idOf } from '../../backend/kit/make'
import { Client } from '../../backend/testing/client'
import { CATS } from '../../src/common/config/bills'
import { acceptDate, expect, logIn, loseNetwork, openPage, pressBack, restart, settled, test, title, top } from '../support/app'
import { typeNumber } from '../support/records'
import { keyIn, tapFoot, typeOver } from '../support/sale'

const LIST = 'pages/purchase/list/index'
const NEW_PURCHASE = `${LIST}?add=true`

const tap = (page: Page, text: string) => top(page).getByText(text, { exact: true }).tap()
const press = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true }).tap()
const arrive = (page: Page, title: string) => expect(top(page).getByText(title, { exact: true })).toBeVisible()
const card = (page: Page, title: string) => top(page).locator('.pub-collapse-card').filter({ hasText: title })

async function numberOf(page: Page, prefix: string) {
  const number = top(page).getByText(new RegExp(`^${prefix}\\d+`)).first()
  return (await number.textContent())!.trim()
}

async function search(page: Page, words: string) {
  await top(page).locator('.pub-search input').fill(words)
  await top(page).locator('.pub-search input').press('Enter')
}

/** From the supplier page to the lines of the only bill that those words find. */
async function openSource(page: Page, kind: string, words: string, hasLines = false) {
  await arrive(page, '选择供应商')
  await press(page, '更多')
  await tap(page, '调入')
  await tap(page, kind)
  await expect(title(page)).toHaveText(`调入${kind}`)
  await search(page, words)
  await expect(top(page).locator('.source-card')).toHaveCount(1)
  await top(page).locator('.source-card').tap()
  if (hasLines)
    await tap(page, '确定')
  await expect(top(page).locator('.offer-row .number').nth(1)).toHaveText('2')
}

/** From the list of purchases to a new one, which is filled from an order. */
async function openOrder(page: Page) {
  await press(page, '新增单据')
  await tap(page, '新增采购单')
  await openSource(page, '采购订单', '部分到货')
}

/** Five boxes of water, entered by hand. */
async function chooseWater(page: Page) {
  await openPage(page, NEW_PURCHASE)
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '5')
}

async function goToHeader(page: Page) {
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await arrive(page, '采购单信息')
}

async function owe(page: Page, unit: string, amount: string) {
  const share = top(page).locator('.share').last()
  await share.getByText('请选择', { exact: true }).tap()
  await tap(page, unit)
  await share.getByRole('textbox').first().tap()
  await keyIn(page, amount)
}

test.beforeEach(({ page }) => logIn(page))

test('ordered goods arrive and are paid for in three ways, and some of them go back', async ({ page }) => {
  test.slow()
  await openPage(page, LIST)
  await openOrder(page)
  for (const name of ['晨露纯牛奶', '清泉天然水']) {
    await top(page).locator('.offer-row').filter({ hasText: name }).first().getByRole('textbox').last().tap()
    await keyIn(page, '9')
  }
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')

  await tap(page, '去录入')
  await press(page, '批次')
  await tap(page, '请选择')
  await acceptDate(page)
  await top(page).getByRole('textbox').first().tap()
  await keyIn(page, '9')
  await tapFoot(page, '确定')
  await tapFoot(page, '保存')
  await tapFoot(page, '去下单')

  await top(page).getByLabel('下车费').tap()
  await keyIn(page, '100')
  const due = (await top(page).locator('.due').textContent())!.trim()
  await tapFoot(page, '保存并结算')
  await tap(page, '组合结算')
  await top(page).getByText('请输入金额').last().tap()
  await keyIn(page, '300')
  await top(page).getByText('冲抵单据').first().tap()
  for (const place of [0, 1])
    await top(page).getByRole('checkbox', { disabled: false }).filter({ hasText: /可冲抵余额:\s*[1-9]/ }).nth(place).tap()
  await tapFoot(page, '确定')

  await tapFoot(page, '费用结算')
  await arrive(page, '下车费应付金额')
  await pressBack(page)
  await tapFoot(page, '费用结算')
  await tap(page, '下车费往来单位')
  await tap(page, '多往来')
  await owe(page, '大力装卸队', '60')
  await tap(page, '添加')
  await owe(page, '高桥装卸队', '40')
  await tapFoot(page, '确定')
  await arrive(page, '下车费应付金额')
  const sent = page.waitForRequest(request => Boolean(request.postData()?.includes('billAssist')))
  await tapFoot(page, '确定')

  await arrive(page, '采购单详情')
  expect((await sent).postDataJSON()).toMatchObject({
    billDetail: [{ unitQuantity: 9, billManufactureDate: [{ quantity: 9 * 24 }] }, { unitQuantity: 9 }],
    billPayment: [{ paymentAmount: 300 }, { supplierRebateId: expect.any(String) }, { supplierRebateId: expect.any(String) }],
    billAssist: [{ amount: 60 }, { amount: 40 }],
  })
  await expect(card(page, '应付合计')).toContainText(due)
  await expect(card(page, '下车费往来单位')).toContainText('大力装卸队、高桥装卸队')
  const number = await numberOf(page, 'CG')
  await tapFoot(page, '生效')
  await expect(top(page).getByText('取消生效')).toBeVisible()
  await press(page, '返回')
  const listed = top(page).locator('.swipe-rows .card')
  await expect(listed.filter({ hasText: number })).toContainText(due.slice(1))
  await expect(listed.filter({ hasText: number })).toContainText('部分结算')

  await press(page, '新增单据')
  await tap(page, '新增采购退货单')
  await openSource(page, '采购单', number)
  await top(page).locator('.offer-row').getByText('清泉天然水').tap()
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  const refund = (await top(page).locator('.due').textContent())!.trim()
  await tapFoot(page, '保存并结算')
  await tap(page, '入现金账户')
  await tap(page, '总部现金')
  await tap(page, '全')
  await top(page).locator('.pub-popup').getByText('确定').tap()

  await arrive(page, '采购退货单详情')
  await expect(card(page, '结算信息')).toContainText(`总部现金 ${refund}`)
  const returnNumber = await numberOf(page, 'CT')
  await press(page, '返回')
  await expect(listed.filter({ hasText: returnNumber })).toContainText(refund.slice(1))
})

test('of a rebate, as much arrives as there is of its goods, also when their number is corrected', async ({ page }) => {
  await openPage(page, NEW_PURCHASE)
  await openSource(page, '采购订单', '部分到货')
  const tea = top(page).locator('.offer-row').filter({ hasText: '竹影' }).last()
  await typeOver(tea.getByRole('textbox').last(), '4')
  await tapFoot(page, '确定')
  const due = async () => Number((await top(page).locator('.money').textContent())!.replace(/[￥\s]/g, ''))
  const four = await due()
  await top(page).locator('.goods-list-item .amount').tap()
  await typeOver(top(page).getByRole('textbox').first(), '8')
  await tapFoot(page, '保存')
  await expect.poll(due).toBeCloseTo(2 * four)
})

async function leaveUnpaid(page: Page) {
  await tapFoot(page, '确定')
  await top(page).getByRole('dialog').getByRole('button', { name: '确定' }).tap()
}

const SAVING_PAGES = [
  { name: 'header', way: [], save: (page: Page) => tapFoot(page, '保存') },
  { name: 'settlement', way: ['保存并结算'], save: leaveUnpaid },
  { name: 'fees', way: ['保存并结算', '费用结算'], save: (page: Page) => tapFoot(page, '确定') },
]

for (const { name, way, save } of SAVING_PAGES) {
  test(`a save from the ${name} page whose answer got lost leads on to the bill that it has made`, async ({ page }) => {
    await chooseWater(page)
    await goToHeader(page)
    let first = ''
    await page.route('**/bill/purchase/save*', async (route) => {
      first = (await (await route.fetch()).json()).result.id
      await route.abort()
    }, { times: 1 })
    for (const text of way)
      await tapFoot(page, text)
    await save(page)

    await arrive(page, '采购单详情')
    await expect(page).toHaveURL(new RegExp(`billId=${first}`))
  })
}

/** Saves a first purchase, but the server's answer is lost. Then the user goes back, and begins the next one for another supplier. */
async function goOnToNextSupplier(page: Page) {
  await chooseWater(page)
  await goToHeader(page)
  const restoreNetwork = await loseNetwork(page, 'bill/purchase/save')
  await tapFoot(page, '保存')
  await tap(page, '知道了')
  await settled(page)
  await restoreNetwork()
  for (const title of ['已选商品', '选好了', '选择仓库', '选择供应商']) {
    await pressBack(page)
    await arrive(page, title)
  }
  await tap(page, '竹影茶业')
  await top(page).getByText('确定', { exact: true }).last().tap()
  await expect(top(page).getByText('（C01）')).toBeVisible()
}

test('the next supplier\'s purchase is kept where its fees are settled', async ({ page }) => {
  await goOnToNextSupplier(page)
  await top(page).getByText('（C01）').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '4')
  await goToHeader(page)
  for (const text of ['保存并结算', '费用结算', '确定'])
    await tapFoot(page, text)
  await tap(page, '继续录入')
  await arrive(page, '采购单信息')
  await arrive(page, '竹影茶业')
})

test('a purchase keeps its goods, whatever supplier is chosen next', async ({ page }) => {
  await goOnToNextSupplier(page)
  await restart(page, NEW_PURCHASE)
  await tap(page, '继续')
  await arrive(page, '采购单修改')
  await arrive(page, '湘江饮品有限公司')
  await expect(top(page).locator('.goods-list-item')).toHaveCount(1)
})

test('what was entered by hand outlives a restart and a look into an order', async ({ page }) => {
  await chooseWater(page)
  await goToHeader(page)
  const due = await top(page).locator('.due').textContent()

  await restart(page, NEW_PURCHASE)
  await tap(page, '继续')
  await openSource(page, '采购订单', '同一商品两行', true)
  await pressBack(page)
  await expect(title(page)).toHaveText('调入采购订单')
  await pressBack(page)
  await arrive(page, '选择供应商')

  await restart(page, NEW_PURCHASE)
  await tap(page, '继续')
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
  await goToHeader(page)
  await expect(top(page).locator('.due')).toHaveText(due!)
})

test('a copy of a purchase is changed and saved as a bill of its own', async ({ page }) => {
  await chooseWater(page)
  await goToHeader(page)
  await tapFoot(page, '保存')
  await arrive(page, '采购单详情')
  const original = page.url()
  await press(page, '更多')
  await top(page).getByRole('menu').getByText('复制').tap()
  await arrive(page, '采购单新增')
  await top(page).locator('textarea').last().fill('照上次再来一车')
  await tapFoot(page, '保存')

  await arrive(page, '采购单详情')
  await expect(top(page).getByText('照上次再来一车')).toBeVisible()
  expect(page.url()).not.toContain(original.match(/billId=\d+/)![0])
})

test('goods are bought, and their freight is owed to a carrier', { tag: '@iPhone' }, async ({ page }) => {
  await openPage(page, NEW_PURCHASE)
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '5')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存并结算')
  await tapFoot(page, '费用结算')

  await top(page).getByLabel('运费应付金额').tap()
  await keyIn(page, '80')
  await tap(page, '运费往来单位')
  await tap(page, '顺路物流')
  await expect(page).toHaveURL(/purchase\/settlement\/fright/)
  await tapFoot(page, '确定')

  await expect(page).toHaveURL(/purchase\/detail/)
  await expect(top(page)).toContainText(/运费挂账金额\s*￥80/)
  await expect(top(page)).toContainText('顺路物流')
  await pressBack(page)
  await expect(page).not.toHaveURL(/purchase/)
})

/** Makes this the price of a box of water in the order. Today it costs more. */
async function agreeOnWater(page: Page, unitPrice: number) {
  await page.route('**/purchase/order/detail/byid*', async (route) => {
    const answer = await (await route.fetch()).json()
    const water = answer.result.billDetail.find(({ name }: Line) => name === '清泉天然水')
    const unitAmount = unitPrice * water.unitQuantity
    Object.assign(water, { unitPrice, originalPrice: unitPrice, unitAmount, originalAmount: unitAmount, purchaseAmount: unitAmount })
    await route.fulfill({ json: answer })
  })
}

test('a part of an order comes at the price agreed on, and its carrier gets a part of his freight', async ({ page }) => {
  test.slow()
  await logIn(page, '何静')
  await agreeOnWater(page, 14)
  await openPage(page, LIST)
  await openOrder(page)
  const ordered = top(page).locator('.offer-row').filter({ hasText: '清泉天然水' })
  await typeNumber(ordered.first(), '4')
  await ordered.filter({ hasText: '赠' }).getByText('清泉天然水').tap()
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')

  await arrive(page, '采购单详情')
  await expect(top(page).locator('.goods-list-item')).toHaveText([/￥14\s*4箱\s*￥56$/, /赠送.*2箱\s*￥0$/])
  const number = await numberOf(page, 'CG')
  const freight = card(page, '运费应付金额')
  async function openFreight() {
    await press(page, '返回')
    await top(page).locator('.swipe-rows .card').filter({ hasText: number }).tap()
    await freight.getByText('去结算').tap()
  }

  await openFreight()
  await top(page).getByLabel('运费应付金额').tap()
  await keyIn(page, '80')
  await tap(page, '运费往来单位')
  await tap(page, '顺路物流')
  const form = top(page).locator('.fee-card').first()
  await form.getByText('请选择').last().tap()
  await tap(page, '总部现金')
  await top(page).getByLabel('运费结算金额').tap()
  await keyIn(page, '50')
  await tapFoot(page, '确定')
  await arrive(page, '采购单详情')

  await openFreight()
  await expect(form).toContainText(/挂账金额: ￥30.*顺路物流.*总部现金/)
  await pressBack(page)
  await tapFoot(page, '生效')
  await arrive(page, '取消生效')
  await expect(freight).toContainText(/运费应付金额\s*￥80\s*运费挂账金额\s*￥30\s*运费往来单位\s*顺路物流/)

  await press(page, '返回')
  await openOrder(page)
  await expect(ordered).toHaveText([/未完成数量：26箱/])
})

test('broken bottles of a purchase go back, and are no longer in store nor owed for', async ({ page, baseURL }) => {
  const books = await new Client({ request: (path, init) => fetch(`${baseURL}${path}`, init) }).logIn('王建国')
  const purchaseId = idOf(CATS.PURCHASE.code, '东桥食品批发', '竹影茶业', 52)
  const { billNo, supplierId, billDetail: [tea] } = await books.get<Bill>(`bill/purchase/detail/byid?id=${purchaseId}`)
  async function standing() {
    const [{ bookStockQty }] = await books.get<LineStock[]>('bill/purchase/goods/stock/query', [tea])
    const open = await books.get<OffsetRow[]>('bill/fee/expense/query/offset/bill', { comegoId: supplierId, offsetKind: 2 })
    return { bottles: Number(bookStockQty), owed: round(sumBy(open, ({ offsetAbleAmount }) => offsetAbleAmount), 2) }
  }
  const before = await standing()

  await logIn(page, '何静')
  await openPage(page, `${NEW_PURCHASE}&return=true`)
  await openSource(page, '采购单', billNo!)
  const offer = top(page).locator('.offer-row').first()
  await offer.getByText('箱', { exact: true }).tap()
  await top(page).locator('.pub-popup').getByText(/^瓶/).tap()
  await typeNumber(offer, '3')
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await arrive(page, '采购退货单详情')
  expect(await standing()).toEqual(before)

  await tapFoot(page, '生效')
  await arrive(page, '取消生效')
  const refund = 3 * Number(tea.unitPrice) / Number(tea.unitConvert)
  expect(await standing()).toEqual({ bottles: before.bottles - 3, owed: round(before.owed - round(refund, 2), 2) })
})

for (const place of ['full filter', 'empty list']) {
  test(`what was cleared on the ${place} isn't chosen again`, async ({ page }) => {
    await openPage(page, LIST)
    await tap(page, '筛选')
    await tap(page, '智能补货')
    await tapFoot(page, '确定')
    await expect(top(page).getByText('没有符合条件的记录')).toBeVisible()
    if (place === 'full filter') {
      await tap(page, '筛选')
      await tapFoot(page, '清空')
      await pressBack(page)
    }
    else {
      await tap(page, '清空筛选')
    }
    await expect(top(page).locator('.swipe-rows .card').first()).toBeVisible()

    await tap(page, '筛选')
    const asked = page.waitForRequest('**/bill/purchase/list/page*')
    await tapFoot(page, '确定')
    expect((await asked).postDataJSON().data).not.toHaveProperty('billSource')
  })
}
