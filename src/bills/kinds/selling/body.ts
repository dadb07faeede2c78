import type { Bill } from '@/api/bill'
import { figure } from '../../lines/calculation'
import { getBillSaveModel } from '../../lines/saveBody'
import { SALE_LINE } from './saleLine'

/** What the server gets of a sale or a return that comes to so much. */
export function saleBody(bill: Bill, due: number): Bill {
  return getBillSaveModel({ ...bill, eraseOddAmount: figure(bill.eraseOddAmount), receivableAmount: due }, SALE_LINE)
}
