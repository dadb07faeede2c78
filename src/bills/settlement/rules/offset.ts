import type { Named, Offset } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import type { OffsetRow } from '@/api/offsetBill'

/** An open bill, and how much of it is used to pay another bill. */
export type UsedBill = Pick<OffsetRow, 'recepayableId' | 'billNo'> & { billId?: string, offsetAmount?: Num }

/** Which bills come first when the server spreads an amount over them. */
export const ALLOCATION_ORDERS = [
  { id: '1', name: '按业务日期顺序' },
  { id: '2', name: '按负数单据优先' },
  { id: '3', name: '按正数单据优先' },
]

/** The `kind` of market expenses. Their payment lines name the open bill in `marketExpensesId`. */
const MARKET_EXPENSES = 4

/** On a supplier's bill, this field of a payment line names the open bill's entry in the accounts. The line has that bill's `billId`, too. */
const SUPPLIER_SIDE = 'supplierRebateId'

function idField({ kind, idField }: Offset) {
  if (idField)
    return idField
  return kind === MARKET_EXPENSES ? 'marketExpensesId' : SUPPLIER_SIDE
}

/** The open bills that these payment lines use, as the page of open bills takes them. */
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

/** Further fields of a new payment line. If it names the open bill by `recepayableId`, it takes over all fields of that bill. */
function begun(bill: UsedBill, field: ReturnType<typeof idField>): object {
  if (field === 'recepayableId')
    return bill
  return field === 'marketExpensesId' ? { id: '' } : {}
}

/** One payment line for each bill. A bill that already had a line in `before` keeps it, with the new amount. */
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
