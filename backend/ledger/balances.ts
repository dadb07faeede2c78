import type { StoredBill } from '../bills/store'
import type { Tenant } from '../system/tenants'
import type { OpenItem } from './openItems'
import type { PaymentLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { CATS } from '../../src/common/config/bills'
import { APPROVED, billsOf, EFFECTIVE, SALE_SIDE, SAVED } from '../bills/store'
import { rounded, sumOf } from '../kit/amounts'
import { openingItems } from './openItems'

/** Payment lines that use up what a customer has with us. */
export const FROM_EXPENSES = 4
export const FROM_ADVANCE = 5

interface Use {
  bill: StoredBill
  payment: PaymentLine
}

/** Bills that aren't effective yet lock an amount; effective ones have used it. */
function usesOf(tenant: Tenant, paymentType: number, ...states: number[]): Use[] {
  const { rows } = billsOf(tenant)
  return rows
    .filter(({ billCatId, billState }) => SALE_SIDE.includes(billCatId) && states.includes(billState))
    .flatMap(bill => (bill.billPayment ?? []).map(payment => ({ bill, payment })))
    .filter(({ payment }) => Number(payment.paymentType) === paymentType)
}

/** A return can pay its amount into the advance instead. */
function takenBy({ bill, payment }: Use): number {
  return Number(payment.paymentAmount) * (bill.billCatId === CATS.SALE_RETURN.id ? -1 : 1)
}

/** What a customer has paid in advance: all of it, what other bills have locked, and what a bill can use. */
export function advancesOf(tenant: Tenant) {
  const used = usesOf(tenant, FROM_ADVANCE, EFFECTIVE)
  const locked = usesOf(tenant, FROM_ADVANCE, SAVED, APPROVED).filter(({ bill }) => bill.billCatId === CATS.SALE.id)
  return ({ id, commonAdvanceReceiptsBalance: paid = 0 }: Customer, billId?: string) => {
    const balance = rounded(paid - sumOf(used.filter(({ bill }) => bill.customerId === id), takenBy))
    const lock = rounded(sumOf(locked.filter(({ bill }) => bill.customerId === id && bill.id !== billId), takenBy))
    return { commonAdvanceReceiptsBalance: balance, commonAdvanceReceiptsLock: lock, commonAdvanceReceiptsAmount: rounded(balance - lock) }
  }
}

/** The open items of a customer, supplier or other company. For a bill that is settled, less what other bills have locked. */
export function openItems(tenant: Tenant, partyId: string, kind: number, billId?: string): OpenItem[] {
  const used = usesOf(tenant, FROM_EXPENSES, EFFECTIVE)
  const locked = billId === undefined ? [] : usesOf(tenant, FROM_EXPENSES, SAVED, APPROVED).filter(({ bill }) => bill.id !== billId)
  return openingItems(tenant, partyId, kind).map((item) => {
    const ofItem = (uses: Use[]) => sumOf(uses.filter(({ payment }) => payment.marketExpensesId === item.recepayableId), takenBy)
    const lock = ofItem(locked)
    return { ...item, lockAmount: rounded(item.lockAmount + lock), offsetAbleAmount: rounded(item.offsetAbleAmount - ofItem(used) - lock) }
  })
}

export function openBalance(tenant: Tenant, partyId: string, kind: number): number {
  return rounded(sumOf(openItems(tenant, partyId, kind), ({ offsetAbleAmount }) => offsetAbleAmount))
}
