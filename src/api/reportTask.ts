import type { SaleBillFilter, SaleBillPage } from './bill'
import type { Page, PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'

export interface ReportTask {
  code: string
  /** The filters of this report. */
  condition: Record<string, unknown>
  /** How many rows come with the answer to this task. */
  pageSize?: number
  /** 1 for the blocks of the dashboard. */
  forceDecimal?: number
  page?: PageQuery['page']
}

export interface ReportPage<Row> extends Page<Row> {
  /** Sums by field, and the `taskId` under which more pages can be read. */
  aggregate: Record<string, number | string | undefined> & { taskId?: string }
}

export interface ReportRows {
  reportCode: string
  taskId: string
  /** 1 for the list of commissions. */
  fromApp?: number
}

/** Lets the server work out a report. */
export function submitReportTask<Row>(task: ReportTask) {
  return request<ReportPage<Row>>({ url: 'report/task/realtime', method: 'POST', data: task })
}

/** Reads the rows of a report that has been worked out. */
export function getReportList<Row>(query: PageQuery<ReportRows>) {
  return request<ReportPage<Row>>({ url: 'report/list/page/1031', method: 'POST', data: query })
}

export function getSaleList(query: PageQuery<SaleBillFilter>, hasAll?: boolean) {
  return request<SaleBillPage>({ url: hasAll ? 'bill/sale/list/page?hasAll=true' : 'bill/sale/list/page', method: 'POST', data: query })
}

/** Like `submitReportTask`, but the answer has no rows. */
export function submitReportTaskNotBachData(task: ReportTask) {
  return request<ReportPage<never>>({ url: 'report/task', method: 'POST', data: task })
}

/** Each `itemValue` is the text of a reason. */
export function getReturnReason(billCatId = CATS.SALE.id) {
  return request<{ itemValue: string }[] | null>({ url: 'report/query/return/reason', data: { billCatId } })
}

/** The levels of a classification, the deepest one last: its `itemValue` is the number of that level. */
export function getTreeLevel(billCat = '') {
  return request<{ itemValue: string | number }[] | null>({ url: 'report/query/material/level', data: { billCat } })
}
