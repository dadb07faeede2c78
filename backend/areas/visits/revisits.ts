import type { ListQuery } from '../../kit/records'
import type { ToDo } from '../../system/catalog'
import type { Caller, Session } from '../../system/session'
import type { StoredRevisit } from './model'
import type { RevisitBody } from '@/api/activityVisit'
import { Hono } from 'hono'
import { answer, bodyOf, finding, Refusal } from '../../kit/envelope'
import { containedIn, equalTo, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { findFile, samplePicture } from '../../system/files'
import { rightsOf } from '../../system/session'
import { ownEmployeeId, revisitsOf } from './store'
import { day } from './times'

const STATE = { PLANNED: '10', DUE: '20', DONE: '30', MISSED: '40' }

/** A revisit is still due for so many days after its `visitEndDate`; then it counts as missed. */
const GRACE = 3

function stateOf({ visitDate, visitBeginDate, visitEndDate }: StoredRevisit): string {
  if (visitDate)
    return STATE.DONE
  if (visitBeginDate > day())
    return STATE.PLANNED
  return visitEndDate < day(-GRACE) ? STATE.MISSED : STATE.DUE
}

function listOf(revisits: StoredRevisit[]) {
  return new Records(revisits, {
    filters: {
      label: (revisit, wanted) => stateOf(revisit) === String(wanted),
      keywords: containedIn('customerName', 'title', 'brandName'),
      customerId: equalTo('customerId'),
    },
    sorts: { 'bmavr.begin_date': ({ visitBeginDate }) => visitBeginDate, 'bmave.visit_date': ({ visitDate }) => visitDate },
  })
}

/** A manager answers for all revisits, anybody else for those of his own customers. */
function backlogOf(caller: Caller) {
  const { tenant, member } = caller
  const isOwn = ({ customerId }: StoredRevisit) =>
    customersOf(tenant).rows.some(({ id, salesmanId }) => id === customerId && salesmanId === ownEmployeeId(caller))
  return listOf(rightsOf(member).includes('visit:manage') ? revisitsOf(tenant) : revisitsOf(tenant).filter(isOwn))
}

export function dueRevisits(caller: Caller): ToDo[] {
  const billCount = backlogOf(caller).filter({ label: STATE.DUE }).length
  return billCount ? [{ billCatId: 231, billCatName: '市场活动回访', billStateName: '待回访', billStates: STATE.DUE, billCount }] : []
}

export const revisits = new Hono<Session>()
  .post('/busi/mkt/activity/visit/customer/list/page', async c => answer(c, listOf(revisitsOf(c.var.tenant)).page(await bodyOf<ListQuery>(c))))
  .post('/busi/mkt/activity/visit/backlog/list/page', async c => answer(c, backlogOf(c.var).page(await bodyOf<ListQuery>(c))))
  .get('/busi/mkt/activity/visit/require/info', (c) => {
    const { visitId, visitDate, photoTypeList, hasModel } = listOf(revisitsOf(c.var.tenant)).find(c.req.query('visitRequireId'))
    return answer(c, { visitId, isVisited: Boolean(visitDate), photoTypeList, fileInfos: hasModel ? [samplePicture(c, 'shelf')] : [] })
  })
  .get('/busi/mkt/activity/visit/attachment/info', (c) => {
    const { photos, remarkList } = listOf(revisitsOf(c.var.tenant)).find(c.req.query('id'))
    const attachmentsList = photos.map(({ photoType, photoIds }) => ({ photoType, fileInfos: photoIds.split(',').flatMap(id => findFile(c, id) ?? []) }))
    return answer(c, { attachmentsList, remarkList })
  })
  .post('/busi/mkt/activity/visit/record/save', async (c) => {
    const { visitId, attachmentList = [], ignoreError } = await bodyOf<RevisitBody>(c)
    const revisit = revisitsOf(c.var.tenant).find(revisit => revisit.visitId === visitId)
    if (!revisit || revisit.visitDate)
      throw new Refusal('回访任务不存在或已完成')
    if (!attachmentList.length || attachmentList.some(({ photoIds }) => !photoIds))
      throw new Refusal('图片信息不能为空')
    const { visitBeginDate, visitEndDate } = revisit
    if (!ignoreError && (day() < visitBeginDate || day() > visitEndDate))
      return answer(c, { handles: [finding(`今天不在回访周期（${visitBeginDate} 至 ${visitEndDate}）内，是否继续提交？`)] })
    Object.assign(revisit, { visitDate: day(), photos: attachmentList })
    return answer(c, { handles: [] })
  })
