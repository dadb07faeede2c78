import type { Tenant } from '../system/tenants'
import type { Bill, Num, PaymentLine } from '@/api/bill'
import { rounded, sumOf } from '../kit/amounts'
import { newId } from '../kit/make'
import { fundAccountsOf } from '../master/funds'

export const UNPAID = 0
export const PAYING = 1
export const PAID = 2

const LINE_STATES = ['未支付', '支付中', '已支付']
const BILL_STATES = ['线下支付', '线上待支付', '线上已支付']

type PayState = NonNullable<PaymentLine['payStatus']>

export const paidBy = (lines: { paymentAmount?: Num }[] = []) => rounded(sumOf(lines, ({ paymentAmount }) => paymentAmount))

export function inState<Payment extends PaymentLine>(payment: Payment, payStatus: PayState): Payment {
  return { ...payment, payStatus, payStatusName: LINE_STATES[payStatus] }
}

/** Payments as they are stored. An online payment keeps its stored state, whatever the app sends. */
export function storedPayments(tenant: Tenant, bill: Pick<Bill, 'id' | 'billPayment'>, sent: PaymentLine[] = []): PaymentLine[] {
  const accounts = fundAccountsOf(tenant).rows.filter(({ acctAttr }) => acctAttr)
  return sent.map((line) => {
    const payment = { ...line, id: line.id || newId(), billId: bill.id }
    if (!line.acctAttr && !accounts.some(({ id }) => id === line.fundAccountId))
      return payment
    const { payStatus = UNPAID, payOrderId } = bill.billPayment?.find(({ id }) => id === line.id) ?? {}
    return inState({ ...payment, acctAttr: true, payOrderId }, payStatus)
  })
}

/** What its online payments say about a bill. */
export function payStateOf(payments: PaymentLine[] = []) {
  const online = payments.filter(({ acctAttr }) => acctAttr)
  const billPayState = online.length && (online.every(({ payStatus }) => payStatus === PAID) ? 2 : 1)
  return { billPayState, billPayStateName: BILL_STATES[billPayState] }
}
