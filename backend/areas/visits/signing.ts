import type { Caller, Session } from '../../system/session'
import type { Visit } from './model'
import type { PhotoGroup, SignBody } from '@/api/visit'
import { Hono } from 'hono'
import { now } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { escapeXml } from '../../kit/xlsx'
import { customersOf, withDistance } from '../../master/customers'
import { requireRight } from '../../system/session'
import { setupOf } from '../../system/setup'
import { ownEmployeeId, ownVisits, plannedDay, visitsOf } from './store'
import { dateOf, day } from './times'

/** Where the caller has signed in and not yet out, on whatever day. */
export function openVisit(caller: Caller): Visit | undefined {
  return ownVisits(caller).find(({ endTime }) => !endTime)
}

/** The caller's latest visit to a customer that began today or is still open. */
export function todaysVisit(caller: Caller, customerId: string): Visit | undefined {
  return ownVisits(caller).filter(visit => visit.customerId === customerId && (!visit.endTime || dateOf(visit.startTime) === day())).at(-1)
}

function ownVisit(caller: Caller, recordId?: string): Visit {
  const visit = ownVisits(caller).find(({ id }) => id === recordId)
  if (!visit)
    throw new Refusal('拜访记录不存在')
  return visit
}

function begin(caller: Caller, customerId: string, own: Partial<Visit>): void {
  const employeeId = ownEmployeeId(caller)
  const isPlan = plannedDay(caller.tenant, employeeId, day())?.customerIds.includes(customerId) ?? false
  visitsOf(caller.tenant).push({ id: newId(), employeeId, customerId, startTime: now(), isPlan, photos: [], ...own })
}

/** A shop without coordinates counts as near enough. The app shows the text of the refusal as HTML. */
function checkDistance({ tenant }: Caller, { customerId, latitude, longitude }: SignBody, way: 'In' | 'Out'): void {
  const setup = setupOf(tenant)
  if (!latitude || !longitude)
    throw new Refusal('缺少定位信息')
  const { distance = 0 } = withDistance(customersOf(tenant).find(customerId), { latitude, longitude })
  const limit = Number(setup[way === 'In' ? 'signInDistance' : 'signOutDistance'])
  if (setup[`isControlStrictSign${way}Distance`] && distance > limit)
    throw new Refusal(`您距离客户<b>${distance}</b>米，请在${limit}米以内${way === 'In' ? '签到' : '签退'}`)
}

const visitor = requireRight('visit:customer')

export const signing = new Hono<Session>()
  .post('/mkt/record/signin/commit', visitor, async (c) => {
    const sign = await bodyOf<SignBody>(c)
    const open = openVisit(c.var)
    if (open)
      throw new Refusal(`您在“${escapeXml(customersOf(c.var.tenant).find(open.customerId).name)}”的拜访尚未签退`)
    if (todaysVisit(c.var, sign.customerId) && !setupOf(c.var.tenant).isSignMoreTimes)
      throw new Refusal('该客户今日已拜访，不能再次签到')
    checkDistance(c.var, sign, 'In')
    begin(c.var, sign.customerId, { place: { latitude: sign.latitude, longitude: sign.longitude } })
    return answer(c)
  })
  .post('/mkt/record/signout/commit', visitor, async (c) => {
    const sign = await bodyOf<SignBody>(c)
    const visit = ownVisit(c.var, sign.recordId)
    if (visit.endTime)
      throw new Refusal('本次拜访已经签退')
    checkDistance(c.var, { ...sign, customerId: visit.customerId }, 'Out')
    visit.endTime = now()
    return answer(c)
  })
  .post('/mkt/record/skip/commit', visitor, async (c) => {
    const { customerId, skipReasonName } = await bodyOf<{ customerId: string, skipReasonName?: string }>(c)
    if (!skipReasonName)
      throw new Refusal('请选择跳店原因')
    if (todaysVisit(c.var, customerId))
      throw new Refusal('该客户今日已有拜访记录，不能跳店')
    begin(c.var, customersOf(c.var.tenant).find(customerId).id, { endTime: now(), skipReason: skipReasonName })
    return answer(c)
  })
  .get('/mkt/record/file/list', c => answer(c, ownVisit(c.var, c.req.query('recordId')).photos))
  .post('/mkt/record/file/save', async (c) => {
    const groups = await bodyOf<PhotoGroup[]>(c)
    ownVisit(c.var, groups[0]?.recordId).photos = groups
    return answer(c)
  })
