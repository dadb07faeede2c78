import type { ListQuery } from '../../kit/records'
import type { Report } from '../../system/reports'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Member } from '../../system/world'
import type { ReportRows, ReportTask } from '@/api/reportTask'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { belongingTo, newId } from '../../kit/make'
import { added } from '../../system/catalog'
import { figuresFor } from './figures'

const finishedReports = belongingTo<Tenant, Map<string, ReturnType<Report>>>(() => new Map())

const seenBy = (member: Member, { showsProfit }: ReturnType<Report>, page: object) => showsProfit ? page : figuresFor(member, page)

/** Works out the reports of all areas, and pages through the finished ones. */
export const tasks = new Hono<Session>()
  .post('/report/task/realtime', async (c) => {
    const { code, condition, pageSize } = await bodyOf<ReportTask>(c)
    const report = added('reports').find(reports => Object.hasOwn(reports, code))?.[code]
    if (!report)
      throw new Refusal('没有这种报表')
    const taskId = newId()
    const finished = report(c, condition, taskId)
    finishedReports(c.var.tenant).set(taskId, finished)
    return answer(c, seenBy(c.var.member, finished, finished.page({ page: { size: pageSize ?? finished.rows.length } })))
  })
  .post('/report/list/page/1031', async (c) => {
    const query = await bodyOf<ListQuery & { data: ReportRows }>(c)
    const finished = finishedReports(c.var.tenant).get(query.data.taskId)
    if (!finished)
      throw new Refusal('报表已过期，请重新查询')
    return answer(c, seenBy(c.var.member, finished, finished.page(query)))
  })
