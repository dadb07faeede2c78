import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { TrackPoint, TrackQuery } from '@/api/track'
import type { PositionReport } from '@/common/utils/locationReport'
import { Hono } from 'hono'
import { now } from '../../kit/dates'
import { answer, bodyOf } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { customersOf } from '../../master/customers'
import { requireRight } from '../../system/session'
import { ownEmployeeId, positionsOf, visitsOf } from './store'
import { dateOf, day } from './times'

const VISIT_TRACK = 1

const clockOf = (time: string) => time.slice(11)

function visitTrack(tenant: Tenant, { employeeId, date }: TrackQuery): TrackPoint[] {
  return visitsOf(tenant).flatMap(({ id, place, startTime, customerId, ...visit }) => {
    if (!place || visit.employeeId !== employeeId || dateOf(startTime) !== date)
      return []
    const { name, address } = customersOf(tenant).find(customerId)
    return [{ id, ...place, time: clockOf(startTime), address: `${name},${address}` }]
  })
}

function movementTrack(tenant: Tenant, { employeeId, date }: TrackQuery): TrackPoint[] {
  return positionsOf(tenant).filter(position => position.employeeId === employeeId && position.date === date)
}

export const tracks = new Hono<Session>()
  .post('/mkt/track/save', async (c) => {
    const { latitude, longitude, address } = await bodyOf<PositionReport>(c)
    positionsOf(c.var.tenant).push({ id: newId(), employeeId: ownEmployeeId(c.var), date: day(), time: clockOf(now()), latitude, longitude, address })
    return answer(c)
  })
  .post('/mkt/track/list', requireRight('visit:manage'), async (c) => {
    const query = await bodyOf<TrackQuery>(c)
    return answer(c, (Number(query.trackKind) === VISIT_TRACK ? visitTrack : movementTrack)(c.var.tenant, query))
  })
