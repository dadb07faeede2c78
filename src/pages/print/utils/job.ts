import type { BillToPrint, CommonJob, CommonRequest, PrintJob } from '@/api/print'
import { printLogin } from '@/api/print'

export type MethodId = 'bluetooth' | 'cloud'

/** A job with what the user has chosen for it. */
export type ReadyJob = PrintJob & { printCopies: number, templateId: string }

/** Something that the print server renders. */
interface Rendering {
  path: string
  query: object
}

/** The `appType` with which the print server lays out cloud pages. In the record of a template, 30 means Bluetooth. */
const CLOUD_LAYOUT = 30

/** Why a job can't be printed; empty when it can. */
export function faultOf(job?: PrintJob): string {
  if (!job)
    return '未获取到待打印数据'
  const hasSource = job.billCatId && job.printUrl
  if (job.mode === 'common')
    return hasSource ? '' : '待打印数据不完整'
  const hasBills = job.bills?.length && job.bills.every(({ billId, billNo }) => billId && billNo)
  return hasSource && job.printTimesUrl && hasBills ? '' : '待打印单据不完整'
}

export function commonRequest({ printUrl, data, printCopies, templateId }: CommonJob & ReadyJob): CommonRequest {
  return { requests: [{ type: 'request', url: printUrl, data }], settings: { printCopies, templateId } }
}

export function previewOf(job: ReadyJob, method: MethodId): Rendering {
  if (job.mode === 'common')
    return { path: 'template/label-html', query: { ...commonRequest(job), ...printLogin() } }
  return method === 'bluetooth'
    ? { path: 'template/app-html', query: { ...job, ...printLogin() } }
    : { path: 'template/html', query: { ...job, ...printLogin(), appType: CLOUD_LAYOUT } }
}

/** The page that a cloud printer gets. */
export function cloudPageOf(job: ReadyJob): Rendering {
  if (job.mode === 'common')
    return { path: 'template/label-html', query: { ...commonRequest(job), isScale: true, ...printLogin() } }
  const { billCatId, printUrl, bills, templateId } = job
  const layout = { isScale: true, margin: { top: 0, bottom: 0 }, templateId, appType: CLOUD_LAYOUT }
  return { path: 'template/html', query: { billCatId, printUrl, bills, ...printLogin(), ...layout } }
}

/** The bills that a cloud print is recorded with. */
export function recordedBills(job: PrintJob): BillToPrint[] | undefined {
  return job.mode === 'common' ? job.postRequests?.[0]?.data.map(({ billId, billNo }) => ({ billId, billNo })) : job.bills
}
