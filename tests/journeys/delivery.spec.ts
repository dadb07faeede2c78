import type { Page } from '@playwright/test'
import type { Bill } from '@/api/bill'
import type { Delivery } from '@/api/delivery'
import { Client } from '../../backend/testing/client'
import { expect, logIn, loseAnswer, loseNetwork, loseRequest, openPage, pressBack, settled, test, top } from '../support/app'
import { answer, deliveryOn, text } from '../support/delivery'
import { searchList } from '../support/lists'
import { row } from '../support/money'
import { openImports } from '../support/order'
import { letOff, payCash } from '../support/paying'
import { keyIn, tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'

const NO_NETWORK = '请求失败，可能原因：网络异常！'

/** By its place in the delivery, from 1. */
const card = (page: Page, number: number) => top(page).locator('.plain-card').filter({ has: page.locator('.position', { hasText: new RegExp(`^${number}$`) }) })

async function tapOn(page: Page, number: number, button: string) {
  await text(card(page, number).locator('.line-buttons'), button).tap()
}

const trip = (page: Page, words: string) => top(page).locator('.swipe-rows .row').filter({ hasText: words })

/** Takes a trip one step on, by the button under its row in the driver's list. The list then has it under the tab `next`. */
async function takeStep(page: Page, words: string, step: string, next: string) {
  await swipeLeft(page, trip(page, words))
  await text(trip(page, words), step).tap()
  await expect(trip(page, words)).toHaveCount(0)
  await text(top(page), next).tap()
  await expect(trip(page, words)).toBeVisible()
}

test('a driver walks a trip, and what the app says he holds is what he has taken', async ({ page }) => {
  test.slow()
  await logIn(page, '沈磊')
  await openPage(page, 'pages/delivery/myList/myList')
  await takeStep(page, '上午十点前送到', '出车', '已出车')
  await trip(page, '上午十点前送到').tap()
  await tapFoot(page, '对单缴款')

  // Two of seven bottles are refused.
  await tapOn(page, 1, '改单')
  const soy = top(page).locator('.line-row').filter({ hasText: '老灶酱油' })
  await swipeLeft(page, soy)
  await text(soy, '退货').tap()
  await expect(page).toHaveURL(/goods\/detail/)
  await top(page).getByRole('textbox').filter({ hasText: '-7' }).tap()
  await keyIn(page, '-2')
  await tapFoot(page, '保存')
  await expect(top(page).locator('.line-row')).toHaveText([/春芽乌龙茶/, /老灶酱油/, /老灶酱油.*-2/, /银丝挂面/])
  await tapFoot(page, '改单保存')
  await expect(card(page, 1)).toContainText('拒收')
  const due = Number((await card(page, 1).locator('.amount').textContent())!.replace('¥', ''))
  const cash = Math.floor(due)
  const odd = (due - cash).toFixed(2)

  // The server's answer to the payment is lost, but the payment counts, and only once.
  await tapOn(page, 1, '结算')
  await answer(page, '操作「结算」吗')
  await letOff(page, odd)
  await payCash(page, String(cash))
  await loseAnswer(page, 'single/payment/settle')
  await tapFoot(page, '保存结算')
  await expect(card(page, 1)).toContainText(new RegExp(`已结.*拒收.*资金账户:${cash}\\s*抹零:${Number(odd)}`))

  await tapOn(page, 2, '未送')
  await answer(page, /销售单XS\d+，确定未送吗？/)
  await expect(text(card(page, 2), '取消未送')).toBeVisible()

  // He has entered the money under the wrong shop.
  await tapOn(page, 3, '结算')
  await answer(page, '操作「结算」吗')
  await payCash(page, '30')
  await tapFoot(page, '保存结算')
  await expect(card(page, 3)).toContainText(/已结.*资金账户:30/)
  await tapOn(page, 3, '取消结算')
  await answer(page, /配送单PS\d+，确定取消结算吗？/)
  await expect(text(card(page, 3), '改单')).toBeVisible()
  await expect(card(page, 3)).not.toContainText(/已结|资金账户/)

  await tapOn(page, 4, '结算')
  await answer(page, '操作「结算」吗')
  await expect(top(page).getByText('实结金额')).toBeVisible()
  await payCash(page, '50')
  await tapFoot(page, '确定')
  await expect(card(page, 4)).toContainText(/已结.*资金账户:50\s*挂账:/)

  await tapFoot(page, '批量结算')
  const ticked = top(page).locator('.ticked-card')
  for (const customer of ['圭塘饭馆', '东塘水果店'])
    await ticked.filter({ hasText: customer }).dispatchEvent('click')
  await loseRequest(page, 'delivery/detail/query')
  await searchList(page, '江边烧烤')
  await answer(page, NO_NETWORK, '知道了')
  await text(top(page), '刷新').tap()
  await expect(ticked).toHaveCount(1)
  await ticked.tap()
  await tapFoot(page, '全挂账')
  await answer(page, '将对所选2条单据批量「挂账」操作', '取消')
  await searchList(page, '')
  await loseAnswer(page, 'single/payment/fullFunding')
  await tapFoot(page, '全挂账')
  await answer(page, '将对所选2条单据批量「挂账」操作')
  await expect(card(page, 3)).toContainText(/已结.*挂账:/)

  await tapFoot(page, '配送完成')
  await top(page).locator('.tile').filter({ hasText: '总部现金' }).tap()
  await expect(top(page).locator('.sums-line')).toHaveText(new RegExp(`单据数: 2 笔\\s*合计金额: ${cash + 50}$`))
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(top(page).locator('.money-tiles .total')).toHaveText([`¥${cash + 50}`, `¥${cash + 50}`])
  await tapFoot(page, '配送完成')
  await answer(page, '确定配送完成吗？')
  await expect(top(page).locator('.biz-bill-status')).toHaveText('已配送')

  await tapFoot(page, '退货清单')
  await expect(top(page).locator('.swipe-rows .card'))
    .toHaveText([/拒收.*老灶酱油.*-2瓶/, /未送.*山茶花籽油.*1箱/, /未送.*盐滩食用盐.*9袋/, /历史退货.*老灶酱油.*-4瓶/])
})

test('a shop gets more of its order at the door and gives old goods back, and both count once the trip is over', async ({ page, baseURL }) => {
  test.slow()
  const billId = deliveryOn('开福午班线')

  /** Begins a new bill for the shop of the first card, to be filled from one of its documents. */
  async function begin(button: string, source: string) {
    await card(page, 1).getByRole('button', { name: '更多' }).tap()
    await text(top(page), button).tap()
    await expect(top(page).getByText(/^销售(?:退货)?单新增$/)).toBeVisible()
    await openImports(page, source)
  }

  async function take(goods: string, boxes: string) {
    const offer = top(page).locator('.offer-row').filter({ hasText: goods })
    await typeOver(offer.getByRole('textbox'), boxes)
    await tapFoot(page, '确定')
    await tapFoot(page, '去下单')
  }

  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${billId}`)
  await begin('新增销售', '销售订单')
  await top(page).getByText('端午粽礼').tap()
  await take('山涧纯净水', '3')
  await loseAnswer(page, 'single/payment/sale/save')
  await tapFoot(page, '保存')
  await expect(top(page).locator('.sums-line')).toContainText('单据数：8笔')

  await begin('新增退货', '销售单')
  await searchList(page, '开福午班线第4站')
  await top(page).locator('.source-card').tap()
  await tapFoot(page, '下一步')
  await take('醋坛陈醋', '1')
  await tapFoot(page, '保存')
  await expect(top(page).locator('.sums-line')).toContainText('单据数：9笔')

  await openPage(page, 'pages/delivery/myList/myList')
  await text(top(page), '已出车').tap()
  await takeStep(page, '开福午班线', '配送完成', '已配送')

  const office = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  const { billDetail = [] } = await office.get<Delivery>(`bill/delivery/detail/byid?id=${billId}`)
  const stored = (number: number, path = 'sale') => office.get<Bill>(`bill/${path}/detail/byid?id=${billDetail[number - 1].saleSalingBillId}`)
  expect(billDetail).toHaveLength(9)
  expect(await stored(8)).toMatchObject({ billState: 3, billDetail: [{ name: '山涧纯净水', quantity: 72, saleAmount: 42.33, shippableQuantityUnit: '5箱' }] })
  expect(await stored(9, 'sale/return')).toMatchObject({ billState: 3, billDetail: [{ name: '醋坛陈醋', quantity: 12, saleAmount: 56.45 }] })
  expect(await stored(4)).toMatchObject({ billDetail: [{ name: '醋坛陈醋', quantity: 24, returnedQuantity: 12 }] })
})

test('a sale that is added at the door joins the delivery once, also when its answer is lost', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('开福午班线')}`)
  await expect(top(page).locator('.sums-line')).toContainText('单据数：7笔')
  await card(page, 2).getByRole('button', { name: '更多' }).tap()
  await text(top(page), '新增销售').tap()
  await expect(top(page).getByText('销售单新增')).toBeVisible()
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '6')
  await tapFoot(page, '选好了')
  await loseAnswer(page, 'single/payment/sale/save')
  await tapFoot(page, '审核并引入配送单')
  await expect(top(page).locator('.sums-line')).toContainText('单据数：8笔')

  // This customer pays one of his bills at once, and the other in the evening, into another account. All others owe theirs.
  await tapFoot(page, '批量结算')
  await top(page).locator('.ticked-card').filter({ hasText: '圭塘饭馆' }).first().dispatchEvent('click')
  await tapFoot(page, '全资金')
  await text(top(page), '总部现金').tap()
  await text(top(page), '确认').tap()
  await answer(page, '将对所选1条单据批量「资金结算」操作')
  await tapFoot(page, '按客户对账')
  await expect(page).toHaveURL(/reconciliation/)
  await tapFoot(page, '批量结算')
  await text(top(page), '全部挂账').tap()
  await tapFoot(page, '确定')
  const customer = top(page).locator('.plain-card').filter({ hasText: '圭塘饭馆' })
  await customer.getByText('圭塘饭馆').tap()
  await text(top(page), '入现金账户').tap()
  await text(top(page), '门市现金').tap()
  await text(top(page), '确认').tap()
  await expect(customer).toContainText(/账户名称：门市现金.*单据数：1/)
  await loseAnswer(page, 'single/payment/confirmSettle')
  await tapFoot(page, '确定结算')
  await answer(page, '确定对选中客户操作批量结算吗？')
  await expect(card(page, 2)).toContainText(/已结.*资金账户:/)
  await expect(card(page, 3)).toContainText(/已结.*挂账:/)
})

test('the rest of a bill that was paid in part is sent again when it got lost on its way', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)
  await tapOn(page, 4, '结算')
  await answer(page, '操作「结算」吗')
  await payCash(page, '50')
  await tapFoot(page, '确定')
  await expect(card(page, 4)).toContainText(/资金账户:50\s*挂账:/)

  await tapFoot(page, '批量结算')
  await top(page).locator('.ticked-card').last().tap()
  await tapFoot(page, '全资金')
  await text(top(page), '总部现金').tap()
  await text(top(page), '确认').tap()
  await loseRequest(page, 'single/payment/fullFunding')
  await answer(page, '批量「资金结算」操作')
  await expect(card(page, 4)).toContainText('资金账户:')
  await expect(card(page, 4)).not.toContainText('挂账:')
})

test('who has searched for a shop still sees only that one when its bill has changed', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)
  await expect(card(page, 2)).toBeVisible()
  await searchList(page, '东塘水果店')
  await expect(card(page, 2)).toBeHidden()
  await tapOn(page, 1, '未送')
  await answer(page, /，确定未送吗？/)
  await expect(text(top(page), '取消未送')).toBeVisible()
  await expect(top(page).locator('.plain-card')).toHaveText([/东塘水果店/])
})

test('a bill far down a long delivery keeps its place when it has changed', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('星沙周末线')}`)
  const bill = card(page, 60)
  await expect(async () => {
    await top(page).evaluate(() => scrollBy(0, 600))
    await settled(page)
    expect(await bill.count()).toBe(1)
  }).toPass({ intervals: [0] })
  const button = bill.locator('.line-buttons')
  await text(button, '未送').scrollIntoViewIfNeeded()
  await settled(page)
  const before = (await bill.boundingBox())!
  await text(button, '未送').tap()
  await answer(page, /，确定未送吗？/)
  await expect(text(button, '取消未送')).toBeVisible()
  await settled(page)
  expect((await bill.boundingBox())!.y).toBeCloseTo(before.y, 0)
})

test('once another phone has finished the delivery, no button changes anything', async ({ page }) => {
  await logIn(page)
  const billId = deliveryOn('芙蓉午班线')
  const loading = page.waitForRequest(/delivery\/detail\/byid/)
  await openPage(page, `pages/delivery/payBill/payBill?id=${billId}`)
  const headers = (await loading).headers()
  await expect(card(page, 1)).toBeVisible()
  await page.request.post('/api/v1/biz/bill/delivery/finish', { headers, data: [{ billId }] })

  const sent: string[] = []
  page.on('request', request => request.url().includes('/bill/') && !request.url().includes('getStateById') && sent.push(request.url()))
  for (const button of ['未送', '改单', '结算']) {
    await tapOn(page, 1, button)
    await answer(page, '配送单状态发生改变', '知道了')
  }
  for (const button of ['按客户对账', '批量结算', '配送完成']) {
    await tapFoot(page, button)
    await answer(page, '配送单状态发生改变', '知道了')
  }
  expect(sent).toEqual([])
  await expect(page).toHaveURL(/payBill/)
})

test('a batch without an answer doesn\'t let a finished delivery be changed', async ({ page }) => {
  await logIn(page)
  const billId = deliveryOn('芙蓉午班线')
  const loading = page.waitForRequest(/delivery\/detail\/byid/)
  await openPage(page, `pages/delivery/payBill/payBill?id=${billId}`)
  const headers = (await loading).headers()
  await tapFoot(page, '批量结算')
  await top(page).locator('.ticked-card').last().tap()
  const restoreNetwork = await loseNetwork(page, 'single/payment/fullFunding')
  await tapFoot(page, '全挂账')
  await answer(page, '批量「挂账」操作')
  await answer(page, NO_NETWORK, '知道了')
  await settled(page)
  await restoreNetwork()
  await pressBack(page)
  await expect(card(page, 1)).toBeVisible()

  await page.request.post('/api/v1/biz/bill/delivery/finish', { headers, data: [{ billId }] })
  await tapOn(page, 1, '改单')
  await answer(page, '配送单状态发生改变', '知道了')
})

test('who turns back from a door without an answer finds its bill as the server has it', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)

  /** Saves the page, but the server's answer is lost. The user reads the message, and goes back when there is network again. */
  async function loseAndLeave(button: string, path: string) {
    const restoreNetwork = await loseNetwork(page, path)
    await tapFoot(page, button)
    await answer(page, NO_NETWORK, '知道了')
    await settled(page)
    await restoreNetwork()
    await pressBack(page)
  }

  await tapOn(page, 1, '改单')
  const created = row(page, '创建日期')
  const createdAt = (await created.textContent())!
  await text(top(page), '整退').tap()
  await loseAndLeave('改单保存', 'single/payment/modify')
  await expect(card(page, 1)).toContainText('拒收')
  await tapOn(page, 1, '改单')
  await expect(created).toHaveText(createdAt)
  await pressBack(page)

  await tapOn(page, 2, '结算')
  await answer(page, '操作「结算」吗')
  await payCash(page, '50')
  await loseAndLeave('保存结算', 'single/payment/settle')
  await expect(card(page, 2)).toContainText('已结')
})
