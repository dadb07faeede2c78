import type { LinePolicy } from './policy'
import type { Bill } from '@/api/bill'
import { pick } from 'es-toolkit'

/** What the server gets of a bill: its own fields and those of its lines, as far as they are there. */
export function getBillSaveModel(bill: Bill, { headerFields, lineFields }: Pick<LinePolicy, 'headerFields' | 'lineFields'>): Bill {
  return {
    ...pick(bill, [...headerFields]),
    billDetail: bill.billDetail.map(line => pick(line, [...lineFields])),
  } as Bill
}
