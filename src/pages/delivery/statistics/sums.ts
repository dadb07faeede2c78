import type { Num } from '@/api/bill'
import type { AccountingEntry, StatsPayment } from '@/api/delivery'
import { sumOf } from '@/bills/lines/sum'
import { calc } from '@/common/utils/calc'
import { BILL_TYPE } from '../constants'

export const CASH = 0

const FROM_OLD_RECEIVABLE = 20

/** The kinds of payment that have a tile. 挂账 has none: nothing was paid. */
const KINDS = [[CASH, '收现款'], [4, '市场费用抵货款'], [1, '业务员代收'], [5, '普通预收'], [3, '专项预收']] as const

/** A bill with its payments, as the pages behind the tiles list them. */
export interface PaidBill extends Pick<StatsPayment, 'billNo' | 'billType' | 'billAmount' | 'customerName' | 'address'> {
  moneyList: { name?: string, amount: Num, fundAccountId?: string }[]
}

const inCents = (amounts: Num[]) => calc(sumOf(amounts)).to2()

export const totalOf = (payments: { paymentAmount: Num }[]) => inCents(payments.map(({ paymentAmount }) => paymentAmount))

export const ofKind = (payments: StatsPayment[], kind: number) => payments.filter(({ paymentType }) => Number(paymentType) === kind)

/** The groups stand in the order of their first entries. An object instead of the map would sort keys that are numbers. */
function grouped<Entry>(entries: Entry[], keyOf: (entry: Entry) => unknown): Entry[][] {
  const groups = new Map<unknown, Entry[]>()
  entries.forEach(entry => groups.set(keyOf(entry), [...groups.get(keyOf(entry)) ?? [], entry]))
  return [...groups.values()]
}

export function kindTiles(payments: StatsPayment[]) {
  return KINDS.filter(([kind]) => ofKind(payments, kind).length).map(([kind, name]) => ({ kind, name, paymentAmount: totalOf(ofKind(payments, kind)) }))
}

/** Cash is listed bill by bill, with a row for each account; any other kind payment by payment. */
export function paidBills(payments: StatsPayment[], kind: number, title: string): PaidBill[] {
  return grouped(payments, payment => kind === CASH ? payment.billNo : payment).map(group => ({
    ...group[0],
    moneyList: group.map(({ fundAccountName, paymentAmount }) => ({ name: kind === CASH ? fundAccountName : title, amount: paymentAmount })),
  }))
}

export function accountTotals(payments: StatsPayment[]) {
  return grouped(payments, ({ fundAccountId }) => fundAccountId).map(group => ({ name: group[0].fundAccountName, count: group.length, amount: totalOf(group) }))
}

export function accountedBill({ linkBillNo, sourceFrom, billAmount, linkCustomerName, address, accountPayments = [] }: AccountingEntry): PaidBill {
  return {
    billNo: linkBillNo,
    billType: Number(sourceFrom) === FROM_OLD_RECEIVABLE ? BILL_TYPE.OLD_RECEIVABLE : BILL_TYPE.SALE,
    billAmount,
    customerName: linkCustomerName,
    address,
    moneyList: accountPayments.map(({ fundAccountName, paymentAmount, fundAccountId }) => ({ name: fundAccountName, amount: paymentAmount, fundAccountId })),
  }
}

/** What the same bills have paid into other accounts is shown, but doesn't count. */
export function paidInto(bills: PaidBill[], accountId?: string): number {
  return inCents(bills.flatMap(({ moneyList }) => moneyList).filter(({ fundAccountId }) => fundAccountId === accountId).map(({ amount }) => amount))
}
