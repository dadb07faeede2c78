import type { BatchBill } from '@/api/receiptBatch'
import { uniqBy } from 'es-toolkit'
import { getBatchRecepaymentBill } from '@/api/receiptBatch'
import { withinOpen } from '@/bills/kinds/money/openBills'
import { sumOf } from '@/bills/lines/sum'
import { CATS } from '@/common/config/bills'

/** The bills whose numbers are printed as codes. */
const SCANNED_CATS = [CATS.SALE.id, CATS.SALE_RETURN.id]

export async function scanQueryBillDetail(billNos: string[], billCatIds = SCANNED_CATS): Promise<BatchBill[]> {
  return await getBatchRecepaymentBill({ billCatIds, recepayableType: false, billNos }) ?? []
}

export function hasDetail({ billCatId }: BatchBill): boolean {
  return SCANNED_CATS.includes(Number(billCatId))
}

/** What is received for a bill: all that is open, unless the user has entered another amount. */
export function amountOf({ writeoffAmount, writeoffAbleAmount }: BatchBill): number {
  return Number(writeoffAmount || writeoffAbleAmount || 0)
}

export function totalOf(bills: BatchBill[]): number {
  return sumOf(bills.map(amountOf))
}

/** A bill that is there already keeps what was entered for it. A new one begins with all that is open. */
export function withAdded(bills: BatchBill[], added: BatchBill[]): BatchBill[] {
  return uniqBy([...bills, ...added.map(bill => ({ ...bill, writeoffAmount: undefined, remarks: undefined }))], ({ billId }) => billId)
}

export function matches({ billNo, comegoName, remarks }: BatchBill, keywords: string): boolean {
  return [billNo, comegoName, remarks].some(text => (text ?? '').toUpperCase().includes(keywords.toUpperCase()))
}

/** Those of the bills that can still be received, with what was entered for them as far as that is still open. */
export function refreshed(bills: BatchBill[], fresh: BatchBill[]): BatchBill[] {
  return bills.flatMap((bill) => {
    const now = fresh.find(({ billId }) => billId === bill.billId)
    if (!now?.isPossibleRecepayment)
      return []
    const { handledBy, handledName, remarks } = bill
    const writeoffAmount = withinOpen(amountOf(bill), now.writeoffAbleAmount)
    return { ...now, writeoffAmount, handledBy, handledName, remarks }
  })
}

/** What each customer pays, in the order in which the customers first appear. */
export function byCustomer(bills: BatchBill[]) {
  return [...new Set(bills.map(({ comegoName }) => comegoName))].map((name) => {
    const own = bills.filter(({ comegoName }) => comegoName === name)
    return { name, count: own.length, amount: totalOf(own) }
  })
}
