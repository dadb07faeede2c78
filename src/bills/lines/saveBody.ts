import type { Bill, Line } from '@/api/bill'
import { pick } from 'es-toolkit'

/** What a save sends of a bill and of its lines. */
export interface SentFields {
  headerFields: readonly (keyof Bill)[]
  lineFields: readonly (keyof Line)[]
}

/** Leaves only the fields of a bill and its lines that a save sends. */
export function getBillSaveModel(bill: Bill, { headerFields, lineFields }: SentFields): Bill {
  return {
    ...pick(bill, [...headerFields]),
    billDetail: bill.billDetail.map(line => pick(line, [...lineFields])),
  } as Bill
}
