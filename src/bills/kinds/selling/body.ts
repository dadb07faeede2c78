import type { Bill } from '@/api/bill'
import { figure } from '../../lines/calculation'
import { getBillSaveModel } from '../../lines/saveBody'
import { SALE_LINE } from './saleLine'

/** What the server gets of a sale or a return that comes to so much. Who delivers it may have been chosen before it got its id. */
export function saleBody(bill: Bill, due: number): Bill {
  const shippers = bill.shippers?.map(shipper => ({ ...shipper, billId: bill.id }))
  return getBillSaveModel({ ...bill, ...shippers && { shippers }, eraseOddAmount: figure(bill.eraseOddAmount), receivableAmount: due }, SALE_LINE)
}
