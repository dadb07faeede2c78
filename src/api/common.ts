import type { DictItem, FileRecord } from '@/common/types'
import type { Page } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export { recordLog } from '@/common/utils/index'

export interface SaleTrendPoint {
  /** The day, or the period of a yearly trend. */
  businessTime: string
  saleAmount: number
  saleCount: number
}

type Measure = 'netSaleAmount' | 'netSaleGrossProfitAmount' | 'newlyAddedSaleCount' | 'newlyAddedCustomerCount'

/** Three figures for each measure: the period's (`…After`), that of the one before (`…Before`), and the change (the bare name). */
export type SaleBoard = { [key in Measure | `${Measure}After` | `${Measure}Before`]?: number }

/** A setting that a user keeps on the server. */
export interface PersonalSetup extends PersonalSetupKey {
  /** The setting itself, as JSON text. */
  configDetail: string
}

interface PersonalSetupKey {
  code: string
  setupKind: number
}

/** Bills of one category that wait in one state. */
export interface UndoItem {
  billCatId: number
  billCatName: string
  billStateName: string
  /** State codes joined by commas, as bill lists read them. */
  billStates: string
  billCount: number | string
}

interface PrintCategory {
  id: string
  name: string
  /** 1 for a leaf. */
  isExtremity: number
  children?: PrintCategory[]
}

export interface BillCatDetail {
  /** Codes of the buttons that the user has on the bill list. */
  tbList?: number[]
  billNoIsAllowEdit?: boolean
}

type Option = Pick<DictItem, 'itemValue' | 'itemText' | 'isDefault'>

const COMMON_FUNCTIONS: PersonalSetupKey = { code: 'AppCommonFunction', setupKind: 6 }

export function getSaleTrend(dateRangeKind = 51) {
  return request<SaleTrendPoint[]>({ url: 'dashboard/sale/trend', method: 'POST', data: { dateRangeKind } })
}

/** A figure that comes as null is hidden; one that is missing stays as it was. */
export function getSaleData(dateRangeKind = 10) {
  return request<SaleBoard>({ url: 'dashboard/data/board', method: 'POST', data: { dateRangeKind }, keepsNulls: true })
}

export function getCommonApps() {
  return getPersonalCommonsetup(COMMON_FUNCTIONS)
}

export function saveCommonApps(configDetail: string) {
  return savePersonalCommonsetup({ ...COMMON_FUNCTIONS, configDetail })
}

export function getUndoList() {
  return request<UndoItem[]>({ url: 'dashboard/todo/task' })
}

export function getFilesById(fileIds: string[] = []) {
  return request<Page<FileRecord>>({
    url: 'sys/file/info/listbyIds',
    method: 'POST',
    data: { data: { fileIds }, page: { current: 1, size: 9999, total: 9999 } },
  })
}

export function queryBillCats() {
  return request<PrintCategory[]>({ url: 'sys/busi/print/tree', method: 'POST' })
}

export function getBillDateTypeList(billCatId: number) {
  return request<Option[]>({ url: 'sys/query/date/type', data: { billCatId } })
}

export function getBillStateList(billCatId: number) {
  return request<Option[]>({ url: 'sys/query/bill/state', data: { billCatId } })
}

export function getBillCatDetail(code: string) {
  return request<BillCatDetail>({ url: 'sys/busi/billcat/detail', data: { code } })
}

/** New record ids, issued by the server. Ids that nobody waits for fail without a message. */
export function getBatchId(count = 1, isAwaited = true) {
  return request<string[]>({ url: `sys/sort/gen/id?genCnt=${count}`, errorMessageMode: isAwaited })
}

export function getPersonalCommonsetup(key: PersonalSetupKey) {
  return request<PersonalSetup | null>({ url: 'sys/busi/personal/common/function/detail', method: 'POST', data: key })
}

export function savePersonalCommonsetup(setup: PersonalSetup) {
  return request({ url: 'sys/busi/personal/common/function/save', method: 'POST', data: setup })
}

export function getPersonalDetail(key: PersonalSetupKey) {
  return request<PersonalSetup | null>({ url: 'sys/busi/personal/detail', method: 'POST', data: key })
}

export function savePersonalData(setup: PersonalSetup) {
  return request({ url: 'sys/busi/personal/save', method: 'POST', data: setup })
}
