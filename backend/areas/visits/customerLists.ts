import type { ListQuery } from '../../kit/records'
import type { Caller, Session } from '../../system/session'
import type { Visit } from './model'
import type { Customer } from '@/api/customer'
import type { VisitCounts, VisitList, VisitRow } from '@/api/visit'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { among, containedIn, equalTo, Records } from '../../kit/records'
import { customersOf, withDistance } from '../../master/customers'
import { filedUnder } from '../../master/kinds'
import { requireRight, rightsOf } from '../../system/session'
import { openVisit, todaysVisit } from './signing'
import { ownEmployeeId, ownVisits, plannedDay, routesOf } from './store'
import { agoText, day } from './times'

type Query = Record<string, unknown>

function plannedToday(caller: Caller): Customer[] {
  const ids = plannedDay(caller.tenant, ownEmployeeId(caller), day())?.customerIds ?? []
  return customersOf(caller.tenant).rows.filter(({ id }) => ids.includes(id))
}

/** A salesman looks after his own customers, and those of nobody. */
function lookedAfter(caller: Caller): Customer[] {
  const { rows } = customersOf(caller.tenant)
  const own = ownEmployeeId(caller)
  return caller.member.role === 'salesman' ? rows.filter(({ salesmanId }) => !salesmanId || salesmanId === own) : rows
}

function found({ tenant }: Caller, customers: Customer[], data: Query): Customer[] {
  const routesWith = ({ id }: Customer) => routesOf(tenant).rows.filter(({ customerIds }) => customerIds.includes(id))
  return new Records(customers, { filters: {
    keyword: containedIn('name', 'code', 'phone'),
    keywords: containedIn('name'),
    salesmanIds: equalTo('salesmanId'),
    customerType: equalTo('customerType'),
    customerLevel: equalTo('customerLevel'),
    customerAreaIds: filedUnder(tenant, 'customerArea', 'customerAreaId'),
    visitRouteIds: (customer, wanted) => routesWith(customer).some(({ id }) => among(wanted, id)),
    flatCable: (customer, wanted) => among(wanted, routesWith(customer).length ? 1 : 0),
  } }).filter(data)
}

const isVisited = (visit?: Visit) => Boolean(visit?.endTime && !visit.skipReason)
const isSkipped = (visit?: Visit) => Boolean(visit?.skipReason)

function distanceText(metres?: number): string {
  if (metres === undefined)
    return ''
  return metres < 1000 ? `${metres}m` : `${(metres / 1000).toFixed(1)}km`
}

/** The nearest first. */
function rowsOf(caller: Caller, customers: Customer[], data: Query): VisitRow[] {
  const visits = ownVisits(caller)
  return found(caller, customers, data)
    .map(customer => withDistance(customer, { latitude: data.employeeLatitude, longitude: data.employeeLongitude }))
    .sort((a, b) => (a.distance ?? Number.MAX_SAFE_INTEGER) - (b.distance ?? Number.MAX_SAFE_INTEGER))
    .map(({ id, name, address, latitude, longitude, distance, isStop }) => {
      const last = visits.filter(visit => visit.customerId === id && !visit.skipReason).at(-1)
      const today = todaysVisit(caller, id)
      return {
        id,
        customerId: id,
        customerName: name,
        customerAddress: address,
        customerLatitude: latitude,
        customerLongitude: longitude,
        apartName: distanceText(distance),
        lastVisitDateName: last && `上次拜访：${agoText(last.startTime)}`,
        isSignOut: isVisited(today),
        isSkip: isSkipped(today),
        isStop,
      }
    })
}

function countsOf(caller: Caller): VisitCounts {
  const open = openVisit(caller)
  const today = plannedToday(caller).map(({ id }) => todaysVisit(caller, id))
  return {
    customerId: open?.customerId ?? '',
    customerName: open ? customersOf(caller.tenant).find(open.customerId).name : '',
    visitTotalNums: today.length,
    haveVisitNums: today.filter(isVisited).length,
    skipNums: today.filter(isSkipped).length,
  }
}

/** The customers to visit, as a list or on a map. Each answer holds all of them. */
export const customerLists = new Hono<Session>()
  .get('/mkt/customer/today/visit', c => answer(c, plannedToday(c.var).length > 0))
  .post('/mkt/customer/busi/today/visit/query', async (c) => {
    const { data = {} } = await bodyOf<ListQuery>(c)
    const isWanted = ({ isSignOut, isSkip }: VisitRow) => {
      if (data.isSkip)
        return isSkip
      return typeof data.isVisit !== 'boolean' || (isSignOut === data.isVisit && !isSkip)
    }
    const records = rowsOf(c.var, plannedToday(c.var), data).filter(isWanted)
    return answer(c, { records, aggregate: countsOf(c.var) } satisfies VisitList)
  })
  .post('/mkt/customer/busi/visit/query', async (c) => {
    const { data = {} } = await bodyOf<ListQuery>(c)
    return answer(c, { records: rowsOf(c.var, lookedAfter(c.var), data), aggregate: countsOf(c.var) } satisfies VisitList)
  })
  .get('/mkt/customer/into/detail/before/judge', (c) => {
    if (!rightsOf(c.var.member).includes('visit:customer'))
      throw new Refusal('您没有客户拜访的权限')
    if (openVisit(c.var))
      throw new Refusal('您有尚未签退的拜访任务，请刷新后先完成签退')
    return answer(c)
  })
  .post('/customer/map/list/query', requireRight('bsd:customer:query'), async (c) => {
    const customers = found(c.var, lookedAfter(c.var), await bodyOf(c))
    return answer(c, customers.map(({ id, name, latitude, longitude }) => ({ id, name, latitude, longitude })))
  })
