import type { PaymentLine } from '@/api/bill'
import type { AdvanceReceipt } from '@/api/moneyModel'
import type { Rest } from '@/bills/core/versions'
import type { MoneyType } from '@/bills/kinds/money/moneyType'
import { pick } from 'es-toolkit'
import { copy, create, doAction, getByid, getList, save } from '@/api/advanceReceipt'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'
import { totalOf } from '@/bills/settlement/rules/amounts'
import { CATS } from '@/common/config/bills'
import { calc } from '@/common/utils/calc'
import { escapeHtml } from '@/common/utils/html'

function restOf({ customerId }: AdvanceReceipt, typed: AdvanceReceipt): Rest<AdvanceReceipt> | undefined {
  const amount = figure(withAmounts(typed).advanceReceiptsAmount)
  return typed.customerId === customerId ? undefined : { words: `${escapeHtml(typed.customerName)}的${amount}元`, bill: typed, isAll: true }
}

export const advances: MoneyType<AdvanceReceipt> = {
  cat: CATS.ADVANCE_PAYMENT,
  api: { getByid, create, copy, save, getList, doAction },
  baseUrl: 'bill/fin/advance/receipts',
  routes: { list: 'pages/collection/list/list', info: 'pages/collection/info/info', edit: 'pages/collection/edit/edit' },
  events: { list: 'infoGetData', info: 'infoGetData' },
  draftKey: '_advance_bill_add_',
  body: withAmounts,
  partyOf: ({ customerId }) => customerId,
  restOf,
  pause: 1000,
}

/** The id is `isSaleBooking` as text. */
export const bookingList = [{ id: 'false', name: '普通预收' }, { id: 'true', name: '专项预收' }]

export const PAYMENT_TYPE = { FUND_ACCOUNT: 0, SALESMAN: 1 }

/** The lines that pay something, with no more than a save sends of them. */
export function advancePayments(lines: PaymentLine[]): PaymentLine[] {
  const paying = lines.filter(({ paymentAmount }) => figure(paymentAmount))
  const into = paying.filter(line => Number(line.paymentType) === PAYMENT_TYPE.FUND_ACCOUNT && line.fundAccountId)
  const collected = paying.filter(line => Number(line.paymentType) === PAYMENT_TYPE.SALESMAN && line.employeeId)
  return [
    ...into.map(line => pick(line, ['paymentType', 'fundAccountId', 'fundAccountName', 'paymentAmount'])),
    ...collected.map(line => pick(line, ['paymentType', 'employeeId', 'employeeName', 'paymentAmount'])),
  ]
}

/** The amount of a general advance is typed by the user. That of an advance for an order is its payments and its discount together. */
export function withAmounts(advance: AdvanceReceipt): AdvanceReceipt {
  const collectedAmount = totalOf(advance.payments ?? [])
  const advanceReceiptsAmount = advance.isSaleBooking ? sumOf([advance.preferentialAmount, collectedAmount]) || undefined : advance.advanceReceiptsAmount
  return { ...advance, collectedAmount, advanceReceiptsAmount }
}

/** What the customer has to pay for a general advance. */
export function receivableOf({ advanceReceiptsAmount, preferentialAmount }: AdvanceReceipt): number {
  return calc(figure(advanceReceiptsAmount)).minus(figure(preferentialAmount)).to2()
}
