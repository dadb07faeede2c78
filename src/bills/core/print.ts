import type { PrintJob } from '@/api/print'
import type { BillCat } from '@/common/config/bills'
import { PRINT_JOB_KEY } from '@/api/print'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'

/** Leads to the preview, from which the job is printed. */
export function printJob(job: PrintJob): Promise<void> {
  storage.set(PRINT_JOB_KEY, job)
  return navigateTo('/pages/print/preview')
}

/** Opens the preview from which a saved bill is printed. `billCatId` is the category whose templates are used, if it isn't the bill's own. */
export function printBill(cat: BillCat, { id: billId, billNo }: { id: string, billNo?: string }, billCatId = cat.id): Promise<void> {
  return printJob({
    billCatId,
    bills: [{ billId, billNo }],
    printUrl: `${cat.baseUrl}/print/data`,
    printTimesUrl: `${cat.baseUrl}/print/times/add`,
  })
}
