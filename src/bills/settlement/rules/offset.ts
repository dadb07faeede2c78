import type { Named, Offset } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import type { OffsetRow } from '@/api/offsetBill'

/** An open bill, as far as it pays another one. */
export type UsedBill = Pick<OffsetRow, 'recepayableId' | 'billNo'> & { billId?: string, offsetAmount?: Num }

/** Which bills come first when the server spreads an amount over them. */
export const ALLOCATION_ORDERS = [
  { id: '1', name: '按业务日期顺序' },
  { id: '2', name: '按负数单据优先' },
  { id: '3', name: '按正数单据优先' },
]

/** Market expenses are named by a field of their own. */
const MARKET_EXPENSES = 4

/** Payments to a supplier name the bill itself too. */
const SUPPLIER_SIDE = 'supplierRebateId'

function idField({ kind, idField }: Offset) {
  if (idField)
    return idField
  return kind === MARKET_EXPENSES ? 'marketExpensesId' : SUPPLIER_SIDE
}

/** What the page of open bills begins with. */
export function usedBills(lines: PaymentLine[], offset: Offset): UsedBill[] {
  return lines.map(line => ({
    recepayableId: line[idField(offset)] ?? '',
    billNo: line.billNo ?? '',
    billId: line.billId,
    offsetAmount: line.paymentAmount,
  }))
}

/** The dealing unit whose bills these lines use. */
export function unitOf([line]: PaymentLine[]): Named | undefined {
  return line?.otherCompanyId ? { id: line.otherCompanyId, name: line.otherCompanyName ?? '' } : undefined
}

/** What else a new line has. One that names its bill by `recepayableId` takes over all that the server has told about it. */
function begun(bill: UsedBill, field: ReturnType<typeof idField>): object {
  if (field === 'recepayableId')
    return bill
  return field === 'marketExpensesId' ? { id: '' } : {}
}

/** One payment line for each bill; one that was there before stays the same line. */
export function offsetLines(bills: UsedBill[], offset: Offset, before: PaymentLine[] = [], unit?: Named): PaymentLine[] {
  const field = idField(offset)
  return bills.map((bill) => {
    const { recepayableId, billNo, billId, offsetAmount = 0 } = bill
    return {
      ...before.find(line => line[field] === recepayableId) ?? begun(bill, field),
      paymentType: offset.code,
      paymentAmount: Number(offsetAmount),
      offsetAmount: Number(offsetAmount),
      [field]: recepayableId,
      billNo,
      ...field === SUPPLIER_SIDE && { billId },
      ...unit && { otherCompanyId: unit.id, otherCompanyName: unit.name },
    }
  })
}
