import type { Page } from '../../kit/records'
import type { PaymentLine, SaleBillRow } from '@/api/bill'
import { beforeEach, expect, it } from 'vitest'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'

let boss: Client
let bill: SaleBillRow
let payment: PaymentLine
/** Taps the button on the customer's payment page. `seen` is the state that the page shows: 0 unpaid, 1 being paid. */
let tap: (seen: 0 | 1) => Promise<string>

const stored = async () => (await boss.get<{ billPayment: PaymentLine[] }>(`bill/sale/detail/byid?id=${bill.id}`)).billPayment[0]

function pay(changes: Partial<PaymentLine> = {}) {
  const line = { paymentType: 0, paymentAmount: bill.receivableAmount, fundAccountId: '1', fundAccountName: '在线收款', acctAttr: true, ...changes }
  return boss.ask<{ billPayment: PaymentLine[] }>('bill/sale/payment/save?tradeActionKind=20', { billId: bill.id, eraseOddAmount: bill.eraseOddAmount, billPayment: [line] })
}

const cancel = () => boss.ask('bill/third/party/pay/cancel/order', { billCatId: 5, billId: bill.id, billPaymentId: payment.id, payOrderId: '' })

beforeEach(async () => {
  const app = createApp()
  boss = await new Client(app).logIn('王建国')
  const { records } = await boss.get<Page<SaleBillRow>>('bill/sale/list/page', { data: { state: [0], billCatIds: [5] } })
  bill = records[0]
  payment = (await pay()).result.billPayment[0]
  tap = async (seen) => {
    const code = `/mbiz/payment?tenantId=${idOf('tenant', '东桥食品批发')}&userId=1&billId=${bill.id}&paymentId=${payment.id}&tenantName=东桥`
    return (await app.request(code, { method: 'POST', body: new URLSearchParams({ seen: String(seen) }) })).text()
  }
})

it('a customer pays by his code, and nobody takes that back', async () => {
  expect(payment).toMatchObject({ billId: bill.id, payStatusName: '未支付' })
  await tap(0)
  expect(await stored()).toMatchObject({ payStatus: 1, payOrderId: expect.any(String) })
  expect(await tap(1)).toContain('支付成功')
  expect(await cancel()).toMatchObject({ success: false, message: '已支付，不能取消' })
  // A phone that doesn't know of the payment yet sends it as unpaid.
  await pay({ ...payment, payStatus: 0 })
  expect(await stored()).toMatchObject({ payStatus: 2, payStatusName: '已支付' })
  expect(await pay({ ...payment, fundAccountId: idOf('fund account', '东桥食品批发', '总部现金'), acctAttr: false }))
    .toMatchObject({ success: false, message: '已在线支付的款项不能删除或修改' })
})

it('a payment that was called off is not completed by a page that is still open', async () => {
  await tap(0)
  expect(await cancel()).toMatchObject({ success: true })
  await tap(1)
  expect(await stored()).toMatchObject({ payStatus: 0 })
})
