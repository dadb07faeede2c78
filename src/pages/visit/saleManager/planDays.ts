import type { DayKind, PlanBody, PlanCustomer, PlanDay, PlanMonth, VisitRoute } from '@/api/visit'
import type { HandOver } from '@/composables/useHandOver'
import { xor } from 'es-toolkit'

export const DAY_KIND = { REST: 0, ROUTE: 1, CUSTOM: 2 } as const

/** What a day can be given. Rest and customers picked by hand go as routes with the ids 0 and 2. */
export interface RouteOption {
  id: string
  visitId: string | number
  name: string
  visitRouteType: DayKind
  customerCnt?: number
}

const REST: RouteOption = { id: '0', visitId: 0, name: '休息', visitRouteType: DAY_KIND.REST }
export const CUSTOM: RouteOption = { id: '2', visitId: 2, name: '自定义', visitRouteType: DAY_KIND.CUSTOM, customerCnt: 0 }

/** The customers of a day, who can be changed there. */
export const DAY_CUSTOMERS: HandOver<PlanCustomer[] | undefined, PlanCustomer[]> = {
  page: '/pages/visit/saleManager/routeCustomer',
  key: 'customerDetail',
  event: 'customerChange',
  isLive: true,
}

export function routeOptions(routes: VisitRoute[]): RouteOption[] {
  return [...routes.map(route => ({ ...route, id: String(route.visitId), visitRouteType: DAY_KIND.ROUTE })), REST, CUSTOM]
}

/** Nothing for a route, which has the colour of the text around it. */
export function kindColor(kind?: DayKind | null): string | undefined {
  return ['var(--danger)', undefined, 'var(--teal)'][kind ?? DAY_KIND.ROUTE]
}

/** Told when a salesman's month has been saved. */
export const PLAN_CHANGED = 'visit_plan_changed'

export const hasKind = ({ visitRouteType }: PlanDay) => visitRouteType !== undefined && visitRouteType !== null

export function routeText(day: PlanDay): string {
  return hasKind(day) ? [REST.name, day.visitRouteName, CUSTOM.name][day.visitRouteType!] ?? '' : ''
}

const customerIdOf = ({ customerId, id }: PlanCustomer) => customerId || id

/** The listed customers, followed by the chosen ones that aren't listed yet. */
export function withAdded(listed: PlanCustomer[], chosen: PlanCustomer[]): PlanCustomer[] {
  const known = new Set(listed.map(customerIdOf))
  return [...listed, ...chosen.filter(({ id }) => !known.has(id))]
}

export function withCustomers(day: PlanDay, customers: PlanCustomer[]): PlanDay {
  return { ...day, detailList: customers, customerIds: customers.map(customerIdOf), visitNums: customers.length }
}

export function withRoute(day: PlanDay, { visitId, name, visitRouteType, customerCnt }: RouteOption, customers: PlanCustomer[]): PlanDay {
  return { ...withCustomers(day, customers), visitRouteId: visitId, visitRouteName: name, visitRouteType, visitNums: customerCnt }
}

/** Only days that can be changed and have a plan are sent. */
export function planBody({ year, month, employeeId }: PlanMonth, days: PlanDay[]): PlanBody {
  const planDayList = days
    .filter(({ isEdit, visitRouteId }) => isEdit && visitRouteId !== undefined && visitRouteId !== null)
    .map(({ dateId, dateName, weekName, visitRouteType, visitRouteId, visitRouteName, customerIds, detailList }) => ({
      dateName,
      weekName,
      visitRouteType,
      visitRouteId,
      visitRouteName,
      planDate: dateId,
      // A server may fill `detailList` and leave `customerIds` empty.
      customerIds: customerIds?.length ? customerIds : (detailList ?? []).map(customerIdOf),
    }))
  return { planYear: year, planMonth: month, employeeId, planDayList }
}

/** The server has the month as it was sent. */
export function isPlanned(days: PlanDay[], { planDayList }: PlanBody): boolean {
  return planDayList.every(({ planDate, visitRouteId, customerIds }) => {
    const day = days.find(({ dateId }) => dateId === planDate)
    const stored = (day?.detailList ?? []).map(customerIdOf)
    return String(day?.visitRouteId) === String(visitRouteId) && !xor(stored, customerIds).length
  })
}

/** The year and month of a date, or of a month written as 2024-03. */
export function monthOf(date: string) {
  const [year, month] = date.split('-')
  return { year, month }
}
