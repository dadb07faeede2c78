import type { Caller } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { PlannedDay, Visit } from './model'
import { belongingTo } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'
import { sampleNotes } from './samples/notes'
import { samplePlans, sampleRoutes } from './samples/plans'
import { sampleRevisits } from './samples/revisits'
import { samplePositions, sampleVisits } from './samples/visits'

export const routesOf = belongingTo((tenant: Tenant) =>
  new Records(sampleRoutes(tenant), { filters: { keywords: containedIn('name'), status: equalTo('isStop') } }))

export const plansOf = belongingTo(samplePlans)
export const visitsOf = belongingTo(sampleVisits)
export const positionsOf = belongingTo(samplePositions)
export const notesOf = belongingTo(sampleNotes)
export const revisitsOf = belongingTo(sampleRevisits)

export function ownEmployeeId({ member }: Caller): string {
  return member.employeeId
}

export function plannedDay(tenant: Tenant, employeeId: string, date: string): PlannedDay | undefined {
  return plansOf(tenant).find(planned => planned.employeeId === employeeId && planned.date === date)
}

export function ownVisits(caller: Caller): Visit[] {
  const employeeId = ownEmployeeId(caller)
  return visitsOf(caller.tenant).filter(visit => visit.employeeId === employeeId)
}
