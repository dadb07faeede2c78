import type { BillCat } from '@/common/config/bills'
import type { ApiResponse, Page, PageQuery } from '@/common/utils/request'
import { getTenantId, getToken } from '@/common/utils/auth'
import { getPrintStartUrl, getQuery } from '@/common/utils/printUtils'
import { request } from '@/common/utils/request'
import { ofTab } from '@/platform/tab-storage'

/** The storage key under which a page puts a print job for the preview page. */
export const PRINT_JOB_KEY = ofTab('_printBillData')

export interface BillToPrint {
  billId: string
  billNo?: string
}

interface JobOptions {
  /** The category whose print templates are offered. */
  billCatId: number | string
  /** The back end's path from which the print server takes the data. */
  printUrl: string
  /** False: not on a Bluetooth printer. */
  blue?: boolean
  /** False: not on a cloud printer. */
  cloud?: boolean
  /** The user may say how many copies. */
  showCopies?: boolean
  printCopies?: number
}

/** A job that prints saved bills. */
interface BillsJob extends JobOptions {
  mode?: undefined
  bills: BillToPrint[]
  /** Where the copies are reported after a Bluetooth print. */
  printTimesUrl: string
}

/** Any other document for which the back end has print data. */
export interface CommonJob extends JobOptions {
  mode: 'common'
  /** The parameters of the request to `printUrl`. */
  data?: object
  /** The bills of the first entry go into the record of a cloud print. */
  postRequests?: { data: BillToPrint[] }[]
}

export type PrintJob = BillsJob | CommonJob

export interface PrintTemplate {
  id: string
  name: string
  /** 30 for Bluetooth printers, 10 for cloud printers. */
  appType: number
}

interface FullTemplate extends PrintTemplate {
  /** `jsonConfig` is a JSON text, whose `page` has the paper's `width` and `height`. */
  config?: { jsonConfig?: string }
}

export function getTemplatesByBillCatId(billCatId: number | string) {
  return request<PrintTemplate[] | null>({ url: `sys/busi/print/template/info?${getQuery({ id: billCatId })}`, method: 'POST' })
}

export function getTemplateById(templateId: string) {
  return request<FullTemplate | null>({ url: `sys/busi/print/template/all/info?${getQuery({ id: templateId })}`, method: 'POST', resolvesRefusal: true })
}

/** How a user prints one kind of bill. */
interface PrintSetup {
  templateId: string
}

/** Resolves with nothing for a user who has chosen no template. */
export function getDefaultTemplate(billCatId: number) {
  return request<PrintSetup | null>({ url: 'sys/busi/print/user/setup/bybillcatid', data: { billCatId } })
}

export interface PrintedBill {
  billId: string
  billNo: string
  billCatId: number
  billCatName: string
}

/** The address of a bill as a file on the print server, to be fetched with the headers of `getHttpHeaders`. */
export function printedFile(
  { billId, billNo, billCatId, billCatName }: PrintedBill,
  { baseUrl }: Pick<BillCat, 'baseUrl'>,
  { templateId }: PrintSetup,
  type: 'image' | 'excel',
): string {
  const requests = [{ type: 'request', url: `${baseUrl}/print/data`, data: { printTemplateId: templateId, ids: [billId] } }]
  const settings = {
    printMethod: 'plugin',
    printMethodName: '插件',
    localPrinterName: '',
    printCopies: 1,
    cloudPrinterId: 0,
    isPreview: true,
    templates: [],
    templateId,
  }
  return getPrintStartUrl(`template/${type}`, { billCatId, billCatName, billNo, isAttachment: type === 'image' ? 1 : 0, requests, settings })
}

/** The print server takes the login from the query, as the preview is loaded without the headers of other requests. */
export function printLogin() {
  return { tenantId: getTenantId(), token: getToken() }
}

function getBytes(url: string, query: object) {
  return request<ArrayBuffer>({ url, host: 'printUrl', data: { ...query, ...printLogin() }, responseType: 'arraybuffer' })
}

/** For receipt printers. A refusal comes as bytes too. */
export function getEscPos(job: BillsJob & { templateId: string }) {
  return getBytes('template/esc-pos', { ...job, bills: JSON.stringify(job.bills) })
}

/** A job in common mode, as the print server reads it. */
export interface CommonRequest {
  requests: { type: 'request', url: string, data?: object }[]
  settings: { printCopies: number, templateId: string }
}

/** For label printers. A refusal comes as bytes too. */
export function getCpcl({ requests, settings }: CommonRequest) {
  return getBytes('template/cpcl', { requests: JSON.stringify(requests), settings: JSON.stringify(settings) })
}

export function addPrintTimes(url: string, lines: (BillToPrint & { printTimes: number })[]) {
  return request({ url: url.replace(/^\//, ''), method: 'POST', data: lines })
}

export interface CloudPrinter {
  id: string
  code: string
  checkCode: string
  name: string
  vendor: string
  isEnable: 0 | 1
  remarks: string
}

export type PrinterForm = Omit<CloudPrinter, 'id'> & { id: string | null }

export function getPrinters(query: PageQuery<{ keywords: string }>) {
  return request<Page<CloudPrinter>>({ url: 'sys/busi/print/cloud/printer/list', method: 'POST', data: query })
}

export function getPrinter(id: string) {
  return request<CloudPrinter>({ url: 'sys/busi/print/cloud/printer/findById', data: { id } })
}

const WHOLE_ANSWER = { method: 'POST', resolvesRefusal: true, isTransformResponse: true }

/** Resolves with the whole answer, a refusal included. */
export function savePrinter(printer: PrinterForm | Pick<CloudPrinter, 'id' | 'isEnable'>) {
  return request<ApiResponse>({ url: 'sys/busi/print/cloud/printer/save', data: printer, ...WHOLE_ANSWER })
}

export function delPrinter(id: string) {
  return request({ url: 'sys/busi/print/cloud/printer/del/byid', data: { id } })
}

export interface CloudTask {
  printFileUrl: string
  paperWidth?: number
  paperHeight?: number
  printerId: string
  billCatId: number | string
  billDetails?: BillToPrint[]
  printTimes: number
}

/** Resolves with the whole answer, a refusal included. */
export function saveCloudRecord(task: CloudTask) {
  return request<ApiResponse<string | null>>({ url: 'sys/busi/print/cloud/record/save', data: task, ...WHOLE_ANSWER })
}

export interface TaskState {
  /** 0 waiting, 2 failed; the dictionary "print_status" names them all. */
  printStatus: number
  printStatusName: string
  printStatusChs?: string
  /** Why it has failed. */
  printResult?: string
}

export interface CloudPrintRecord extends TaskState {
  id: string
  taskId: string
  printTime: string
  /** 10 for a computer. */
  clientType: number
  clientTypeName: string
  billCatName: string
  /** Several are joined by ",". */
  billNo: string
}

interface CloudRecordFilter {
  keywords: string
  billCatIds: string[]
  printStatus: string[]
  dateRangeKind: number
  beginTime: string
  endTime: string
}

export function getCloudRecord(query: PageQuery<CloudRecordFilter>) {
  return request<Page<CloudPrintRecord>>({ url: 'sys/busi/print/cloud/record/list/page', method: 'POST', data: query })
}

export function cancelCloudRecord(taskId: string) {
  return request({ url: 'sys/busi/print/cloud/record/cancel', data: { taskId } })
}

export function refreshCloudRecord(taskId: string) {
  return request<TaskState>({ url: 'sys/busi/print/cloud/record/refresh', data: { taskId } })
}
