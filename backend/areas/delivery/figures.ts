import type { StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Money, Stop, Trip } from './trip'
import type { PaymentLine } from '@/api/bill'
import type { DeliveryLine } from '@/api/delivery'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { paidBy } from '../../bills/payments'
import { rounded, sumOf } from '../../kit/amounts'
import { ledgerOf, totalOf } from '../../ledger/ledger'
import { FROM_AGREEMENT, FROM_EXHIBIT } from '../orders/promises'
import { COLLECTED, FROM_ADVANCE, FROM_EXPENSES, INTO_ACCOUNT, isPrepaid, ON_ACCOUNT } from '../sale/money'
import { billAt } from './trip'

export const SALE = 0
export const OLD_RECEIVABLE = 1
export const RETURN = 2

export const PAID_WITH_ORDER = 3

const FOR_DISPLAYS = [FROM_EXHIBIT, FROM_AGREEMENT]

/** What a bill of a delivery comes to. What is paid out for a return is below 0. */
export interface Figures {
  stop: Stop
  bill: StoredBill
  billType: number
  /** Before the odd amount is let off. */
  amount: number
  /** The worth of what the customer didn't take, which is no longer in `amount`. */
  refused: number
  odd: number
  /** Including what stays on account, so that they add up to `amount` less `odd`. */
  payments: PaymentLine[]
}

export const withoutDebt = (payments: PaymentLine[] = []) => payments.filter(({ paymentType }) => Number(paymentType) !== ON_ACCOUNT)

/** What would be open on an old bill without this delivery, which may have collected some of it. */
function stillOwed(tenant: Tenant, trip: Trip, { id, customerId = '' }: StoredBill): number {
  const entries = ledgerOf(tenant).entries({ book: 'receivable', of: customerId, item: id })
  return totalOf(entries.filter(({ holds, source }) => !holds && source.billId !== trip.id))
}

/** The payments of a bill that concern the delivery: its own, but of an old bill only what the delivery has collected. */
export const moneyAt = ({ stop, bill }: Pick<Figures, 'stop' | 'bill'>): Money => pick<Money, keyof Money>((stop.isOld ? stop.collected : bill) ?? {}, ['billPayment', 'eraseOddAmount'])

export function figuresOf(tenant: Tenant, trip: Trip, stop: Stop): Figures {
  const bill = billAt(tenant, stop)
  const billType = stop.isOld ? OLD_RECEIVABLE : bill.billCatId === CATS.SALE_RETURN.id ? RETURN : SALE
  const signed = (amount?: number | string) => rounded(Number(amount || 0) * (billType === RETURN ? -1 : 1)) || 0
  const { billPayment, eraseOddAmount } = moneyAt({ stop, bill })
  const odd = signed(eraseOddAmount)
  const amount = stop.isOld ? stillOwed(tenant, trip, bill) : rounded(signed(bill.receivableAmount) + odd)
  const paid = withoutDebt(billPayment).map(line => ({ ...line, paymentType: Number(line.paymentType), paymentAmount: signed(line.paymentAmount) }))
  const rest = rounded(amount - odd - paidBy(paid))
  const refusedLines = stop.isOld ? [] : bill.billDetail.filter(({ isReturn }) => isReturn)
  return {
    stop,
    bill,
    billType,
    amount,
    refused: rounded(0 - sumOf(refusedLines, ({ saleAmount }) => saleAmount)),
    odd,
    payments: rest ? [...paid, { paymentType: !stop.isOld && isPrepaid(bill) ? PAID_WITH_ORDER : ON_ACCOUNT, paymentAmount: rest }] : paid,
  }
}

export const allFigures = (tenant: Tenant, trip: Trip) => trip.stops.map(stop => figuresOf(tenant, trip, stop))

export const delivered = (figures: Figures[]) => figures.filter(({ stop }) => !stop.isNotDelivered)

/** What stays on account as things stand. */
export const owedOf = ({ payments }: Figures) => paidBy(payments.filter(({ paymentType }) => paymentType === ON_ACCOUNT))

export const amountOf = (figures: Figures[]) => rounded(sumOf(figures, ({ amount }) => amount))

function subCategoryOf({ stop, bill }: Figures): string {
  if (stop.isOld)
    return '90'
  if (isPrepaid(bill))
    return '20'
  return FOR_DISPLAYS.includes(Number(bill.dataSourceType)) ? '60' : '10'
}

/** The driver collects nothing for goods that were paid with their order, or that are given for a display or an agreement. */
export const isPayable = (figures: Figures) => !['20', '60'].includes(subCategoryOf(figures))

export function lineOf(figures: Figures): DeliveryLine {
  const { stop, bill, billType, amount, odd, payments } = figures
  function paidAs(type: number) {
    const lines = payments.filter(({ paymentType }) => paymentType === type)
    return lines.length ? paidBy(lines) : undefined
  }
  return {
    id: bill.id,
    saleReconcileBillDetailId: stop.id,
    saleSalingBillId: bill.id,
    billType,
    billCatId: bill.billCatId,
    billSubCatId: subCategoryOf(figures),
    linkDataSourceType: bill.dataSourceType,
    billNo: bill.billNo ?? '',
    billAmount: amount,
    businessTime: bill.businessTime,
    billState: bill.billState,
    customerId: bill.customerId ?? '',
    customerName: bill.customerName,
    address: bill.address,
    contacter: bill.contacter,
    phone: bill.phone,
    name: bill.handledName,
    isNotDelivered: Boolean(stop.isNotDelivered),
    hasSettlement: Boolean(stop.isSettled),
    isReturn: !stop.isOld && bill.billDetail.some(({ isReturn }) => isReturn),
    finAccountAmount: paidAs(INTO_ACCOUNT),
    chargeAmount: paidAs(ON_ACCOUNT),
    generalAdvanceAmount: paidAs(FROM_ADVANCE),
    specialAdvanceAmount: paidAs(PAID_WITH_ORDER),
    displayMarketFeeAmount: paidAs(FROM_EXPENSES),
    handledByAmount: paidAs(COLLECTED),
    eraseOddAmount: odd,
  }
}
