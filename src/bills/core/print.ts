import type { Bill } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'

/** Leads to the preview, from which a saved bill is printed. */
export function printBill({ id: billCatId, baseUrl }: BillCat, { id: billId, billNo }: Pick<Bill, 'id' | 'billNo'>): Promise<void> {
  storage.set('_printBillData', {
    billCatId,
    bills: [{ billId, billNo }],
    printUrl: `${baseUrl}/print/data`,
    printTimesUrl: `${baseUrl}/print/times/add`,
  })
  return navigateTo('/pages/print/preview')
}
