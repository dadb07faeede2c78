import type { Tenant } from '../system/tenants'
import type { MoneyBook, Source } from './ledger'
import type { OffsetRow } from '@/api/offsetBill'
import { groupBy } from 'es-toolkit'
import { rounded, sumOf } from '../kit/amounts'
import { storesOf } from '../master/customers'
import { ledgerOf, readingOf } from './ledger'

/** The item of an advance or a prepayment that is meant for no order. */
export const COMMON = 'common'

/** What can pay a part of a bill, by the number that the app asks with. */
export const OFFSET_BOOKS: Record<number, MoneyBook> = { 1: 'otherReceivable', 2: 'payable', 3: 'otherPayable', 4: 'marketExpense', 5: 'rebate' }

export function balanceOf(tenant: Tenant, book: MoneyBook, of: string, item?: string): number {
  return ledgerOf(tenant).read({ book, of, item }).balance
}

/** What a customer has paid in advance: all of it, what other bills have locked, and what a bill can use. */
export function advanceOf(tenant: Tenant, customerId: string, forBill?: string) {
  const { balance, held, free } = ledgerOf(tenant).read({ book: 'advance', of: customerId, item: COMMON }, forBill)
  return { commonAdvanceReceiptsBalance: balance, commonAdvanceReceiptsLock: held, commonAdvanceReceiptsAmount: free }
}

/** What we have paid a supplier in advance, and what a bill can use of it. */
export function prepaidOf(tenant: Tenant, partyId: string, forBill?: string) {
  const { balance, free } = ledgerOf(tenant).read({ book: 'prepaid', of: partyId, item: COMMON }, forBill)
  return { prepaidBalance: balance, prepaidAmount: free }
}

/** What is open with a customer, or with several. An advance includes what was paid for orders. */
export function balancesOf(tenant: Tenant, ...customers: { id: string }[]) {
  const total = (book: MoneyBook) => rounded(sumOf(customers, ({ id }) => balanceOf(tenant, book, id)))
  return {
    receivableBalance: total('receivable'),
    advanceReceiptsBalance: total('advance'),
    marketExpensesBalance: total('marketExpense'),
  }
}

/** A customer's open bills, less the market expenses that he is to get and what he has paid in advance. */
export function debtOf(tenant: Tenant, customerId: string): number {
  return rounded(
    balanceOf(tenant, 'receivable', customerId)
    - balanceOf(tenant, 'marketExpense', customerId)
    - balanceOf(tenant, 'advance', customerId, COMMON),
  )
}

export function chainDebtOf(tenant: Tenant, chainId: string): number {
  return rounded(sumOf([{ id: chainId }, ...storesOf(tenant, chainId)], ({ id }) => debtOf(tenant, id)))
}

export interface OpenItem extends OffsetRow, Pick<Source, 'billCatId' | 'handledBy' | 'departmentId'> {
  /** Locked amounts included. */
  balance: number
}

/** The bills of a party that aren't settled, the oldest first. */
export function openItems(tenant: Tenant, book: MoneyBook, partyId: string, forBill?: string): OpenItem[] {
  const byItem = groupBy(ledgerOf(tenant).entries({ book, of: partyId }), ({ item = '' }) => item)
  return Object.entries(byItem)
    .map(([item, entries]): OpenItem => {
      const { time, ...bill } = (entries.find(({ source }) => source.billId === item) ?? entries[0]).source
      const { balance, held, free } = readingOf(entries, forBill)
      return { ...bill, recepayableId: item, businessTime: time, balance, lockAmount: held, offsetAbleAmount: free }
    })
    .filter(({ balance }) => balance)
    .sort((a, b) => a.businessTime.localeCompare(b.businessTime))
}
