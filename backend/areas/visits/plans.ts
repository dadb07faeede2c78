import type { ListQuery } from '../../kit/records'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { PlannedDay } from './model'
import type { PlanBody, PlanCustomer, PlanDay, PlanMonth, PlannedSalesman, SavedDay, VisitRoute } from '@/api/visit'
import dayjs from 'dayjs'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { idOf } from '../../kit/make'
import { Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { employeesOf } from '../../master/staff'
import { requireRight } from '../../system/session'
import { CUSTOM, REST, ROUTE } from './model'
import { ownEmployeeId, plannedDay, plansOf, routesOf } from './store'
import { DATE, day } from './times'

const manager = requireRight('visit:manage')

const SALESMAN_POST = '1'

function planCustomers(tenant: Tenant, customerIds: string[] = []): PlanCustomer[] {
  return customersOf(tenant).rows.filter(({ id }) => customerIds.includes(id)).map(({ id, code, name, address, customerType, customerLevel, isStop }) =>
    ({ id: idOf('plan row', id), customerId: id, code, name, address, customerType, customerLevel, isStop }))
}

function routeOf(tenant: Tenant, { kind, routeId }: PlannedDay) {
  const visitRouteName = kind === ROUTE ? routesOf(tenant).find(routeId).name : kind === REST ? '休息' : '自定义'
  return { visitRouteType: kind, visitRouteId: routeId ?? kind, visitRouteName }
}

function monthOf(tenant: Tenant, { year, month, employeeId }: PlanMonth): PlanDay[] {
  const first = dayjs(`${year}-${month}-01`)
  return Array.from({ length: first.daysInMonth() || 0 }, (_, index) => {
    const date = first.add(index, 'day')
    const dateId = date.format(DATE)
    const weekName = `周${'日一二三四五六'[date.day()]}`
    const planned = plannedDay(tenant, employeeId, dateId)
    const detailList = planCustomers(tenant, planned?.customerIds)
    return {
      dateId,
      dateName: `${date.format('MM-DD')} ${weekName}`,
      weekName,
      isEdit: dateId >= day(),
      ...planned && { ...routeOf(tenant, planned), visitNums: detailList.length, detailList },
    }
  })
}

/** With `flag`: whoever has a plan for `planDate`. Without it: all salesmen, and whoever else has a plan for any day. */
function salesmen(tenant: Tenant, { flag, planDate }: Record<string, unknown>): (PlannedSalesman & { id: string })[] {
  return employeesOf(tenant).filter({ status: false }).flatMap(({ id, name, phone, iconPath, postIds }) => {
    const salesman = { id, employeeId: id, employeeName: name, phone, iconPath }
    if (!flag)
      return postIds?.includes(SALESMAN_POST) || plansOf(tenant).some(({ employeeId }) => employeeId === id) ? [salesman] : []
    const planned = plannedDay(tenant, id, String(planDate))
    return planned ? [{ ...salesman, ...routeOf(tenant, planned) }] : []
  })
}

function dayToStore(tenant: Tenant, employeeId: string, { planDate: date, visitRouteType, visitRouteId, customerIds }: SavedDay): PlannedDay {
  if (date < day())
    throw new Refusal(`${date} 已经过去，不能再修改拜访规划`)
  if (visitRouteType === ROUTE)
    return { employeeId, date, kind: ROUTE, routeId: routesOf(tenant).find(visitRouteId).id, customerIds }
  return visitRouteType === CUSTOM ? { employeeId, date, kind: CUSTOM, customerIds } : { employeeId, date, kind: REST, customerIds: [] }
}

export const plans = new Hono<Session>()
  .post('/customer/visit/route/list', async (c) => {
    const routes = routesOf(c.var.tenant).filter(await bodyOf(c))
    return answer(c, routes.map(({ id, name, customerIds }): VisitRoute => ({ visitId: id, name, customerCnt: customerIds.length })))
  })
  .post('/customer/visit/route/customer/detail', async (c) => {
    const { visitId } = await bodyOf<{ visitId: string }>(c)
    return answer(c, planCustomers(c.var.tenant, routesOf(c.var.tenant).find(visitId).customerIds))
  })
  .post('/mkt/customer/app/visit/search', manager, async (c) => {
    const { data = {}, page } = await bodyOf<ListQuery>(c)
    return answer(c, new Records(salesmen(c.var.tenant, data)).page({ page }))
  })
  .post('/mkt/customer/display/visit', manager, async c => answer(c, monthOf(c.var.tenant, await bodyOf(c))))
  .post('/mkt/customer/save/visit', manager, async (c) => {
    const { tenant } = c.var
    const { employeeId, planDayList = [] } = await bodyOf<PlanBody>(c)
    const { id } = employeesOf(tenant).find(employeeId)
    // All days are checked before the first is stored.
    for (const saved of planDayList.map(sent => dayToStore(tenant, id, sent))) {
      const known = plannedDay(tenant, id, saved.date)
      if (known)
        Object.assign(known, { routeId: undefined }, saved)
      else
        plansOf(tenant).push(saved)
    }
    return answer(c)
  })
  .post('/mkt/customer/me/display/visit', async c =>
    answer(c, monthOf(c.var.tenant, { ...await bodyOf<PlanMonth>(c), employeeId: ownEmployeeId(c.var) })))
  .get('/mkt/customer/detail', (c) => {
    const { tenant } = c.var
    const own = plansOf(tenant).filter(({ employeeId }) => employeeId === ownEmployeeId(c.var))
    return answer(c, {
      custDetailList: planCustomers(tenant, own.find(({ date }) => date === c.req.query('planDate'))?.customerIds),
      restList: own.filter(({ kind }) => kind === REST).map(({ date }) => date),
    })
  })
