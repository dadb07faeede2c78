import type { ReportRow } from '../reports/current'
import type { Tenant } from '../../system/tenants'
import type { ListQuery, Records } from '../../kit/records'
import type { Session } from '../../system/session'
import type { OffsetQuery } from '@/api/offsetBill'
import type { ReportRows, ReportTask } from '@/api/reportTask'
import { Hono } from 'hono'
import { openItems } from '../../ledger/balances'
import { purchaseHistory, saleHistory } from '../../bills/history'
import { belongingTo, newId } from '../../kit/make'
import { spread } from '../../ledger/openItems'
import { reportPages, reportRows } from '../reports/current'
import { isWithin } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { recordRoutes } from '../../kit/records'

const finishedReports = belongingTo<Tenant, Map<string, Records<ReportRow>>>(() => new Map())

/** What has been, and what is open: earlier prices, bills to offset, and reports. */
export const lookups = new Hono<Session>()
  .route('/', recordRoutes(c => saleHistory(c.var.tenant), { list: '/bill/sale/history/list/page' }))
  .route('/', recordRoutes(c => purchaseHistory(c.var.tenant), { list: '/bill/purchase/history/list/page' }))
  .post('/bill/fee/expense/query/offset/bill', async (c) => {
    const query = await bodyOf<OffsetQuery>(c)
    const { billId, comegoId, offsetKind, keywords = '', isAutomaticAssign, assignAmount, automaticAssignOrder = '1' } = query
    const items = openItems(c.var.tenant, comegoId, offsetKind, billId).filter(({ billNo, summary, businessTime }) =>
      `${billNo} ${summary}`.includes(keywords) && isWithin(businessTime, query))
    return answer(c, isAutomaticAssign ? spread(items, Number(assignAmount), automaticAssignOrder) : items)
  })
  .post('/report/task/realtime', async (c) => {
    const { code, condition, pageSize } = await bodyOf<ReportTask>(c)
    const rows = reportRows(c.var.tenant, code, condition)
    if (!rows)
      throw new Refusal('没有这种报表')
    const taskId = newId()
    const report = reportPages(rows, taskId)
    finishedReports(c.var.tenant).set(taskId, report)
    return answer(c, report.page({ page: { size: pageSize } }))
  })
  .post('/report/list/page/1031', async (c) => {
    const query = await bodyOf<ListQuery & { data: ReportRows }>(c)
    const report = finishedReports(c.var.tenant).get(query.data.taskId)
    if (!report)
      throw new Refusal('报表已过期，请重新查询')
    return answer(c, report.page(query))
  })
