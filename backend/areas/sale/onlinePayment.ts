import type { Context } from 'hono'
import type { StoredBill } from '../../bills/billType'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { CancelledPayment, PaymentLine } from '@/api/bill'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { inState, PAID, PAYING, UNPAID } from '../../bills/payments'
import { APPROVED, SAVED } from '../../bills/states'
import { billsOf, book } from '../../bills/store'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { requireRight } from '../../system/session'

function paymentOf({ billPayment = [] }: StoredBill, paymentId?: string): PaymentLine {
  const payment = billPayment.find(({ id, acctAttr }) => acctAttr && id === paymentId)
  if (!payment)
    throw new Refusal('支付单不存在')
  return payment
}

function change(tenant: Tenant, bill: StoredBill, changed: PaymentLine): void {
  const billPayment = bill.billPayment!.map(payment => payment.id === changed.id ? changed : payment)
  book(tenant, { ...bill, billPayment })
}

export const onlinePayment = new Hono<Session>()
  .post('/bill/third/party/pay/cancel/order', requireRight('bill:sale:save', 'bill:sale:order:save'), async (c) => {
    const { billId, billPaymentId } = await bodyOf<CancelledPayment>(c)
    const bill = billsOf(c.var.tenant).find(billId)
    const payment = paymentOf(bill, billPaymentId)
    if (payment.payStatus === PAID)
      throw new Refusal('已支付，不能取消')
    change(c.var.tenant, bill, { ...inState(payment, UNPAID), payOrderId: undefined })
    return answer(c)
  })

/** What the customer's code leads to. Whoever holds the code may pay. */
function scanned(c: Context<Session>) {
  const { tenantId, billId, paymentId } = c.req.query()
  const tenant = c.var.world.tenants.find(tenant => tenant.tenantId === tenantId)
  if (!tenant)
    throw new Refusal('支付单不存在')
  const bill = billsOf(tenant).find(billId)
  return { tenant, bill, payment: paymentOf(bill, paymentId) }
}

const steps = {
  [UNPAID]: { text: '等待支付', button: '去支付' },
  [PAYING]: { text: '支付中', button: '确认付款' },
  [PAID]: { text: '支付成功', button: '' },
}

function show(c: Context<Session>) {
  const { tenant, bill, payment } = scanned(c)
  const { text, button } = steps[payment.payStatus ?? UNPAID]
  return c.html(html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8">
      <meta name="viewport" content="width=device-width">
      <title>付款</title>
      <body style="font: 16px/1.7 sans-serif; margin: 24px; text-align: center">
        <p>${tenant.name}<br>${bill.billNo}</p>
        <h1>￥${payment.paymentAmount}</h1>
        <p role="status">${text}</p>
        ${button && html`<form method="post">
          <input type="hidden" name="seen" value="${payment.payStatus}">
          <button style="font-size: 18px; padding: 8px 48px">${button}</button>
        </form>`}
      </body>
    </html>`)
}

/** Stands in for the payment apps: the first tap begins a payment, the second one ends it. */
export const paymentPage = new Hono<Session>()
  .get('/mbiz/payment', show)
  .post('/mbiz/payment', async (c) => {
    const { tenant, bill, payment } = scanned(c)
    const { seen } = await c.req.parseBody()
    if (bill.billState !== SAVED && bill.billState !== APPROVED)
      throw new Refusal('该单据不能再支付')
    // A tap only counts for the state that the page showed: the payment may have been cancelled or paid since.
    if (seen === String(UNPAID) && payment.payStatus === UNPAID)
      change(tenant, bill, { ...inState(payment, PAYING), payOrderId: newId() })
    else if (seen === String(PAYING) && payment.payStatus === PAYING)
      change(tenant, bill, inState(payment, PAID))
    return show(c)
  })
