import type { CustomerName } from '../../../master/customers'
import type { EmployeeName } from '../../../master/staff'
import type { Tenant } from '../../../system/tenants'
import type { PlannedDay, Route } from '../model'
import { idOf } from '../../../kit/make'
import { customerNamed, customersOf } from '../../../master/customers'
import { employeeNamed } from '../../../master/staff'
import { CUSTOM, REST, ROUTE } from '../model'
import { day } from '../times'

/** The routes with customers, and the area that each goes through. */
const AREAS = {
  '芙蓉线': '芙蓉片区',
  '雨花线': '雨花片区',
  '岳麓线（大学城、麓谷及洋湖湿地沿线）': '岳麓片区',
  '天心线': '天心片区',
}

const routeId = (tenant: Tenant, name: string) => idOf('visit route', tenant.name, name)

export function sampleRoutes(tenant: Tenant): Route[] {
  const route = (name: string, customerIds: string[] = []) => ({ id: routeId(tenant, name), name, isStop: false, customerIds })
  const customersIn = (area: string) => customersOf(tenant).rows.filter(({ customerAreaName }) => customerAreaName === area).map(({ id }) => id)
  return [
    ...Object.entries(AREAS).map(([name, area]) => route(name, customersIn(area))),
    route('新开发线路'),
    { ...route('望城线'), isStop: true },
  ]
}

/** Where each employee is today in the round of six days that they all go. The first three have a shop without coordinates on today's route. */
const TURNS: Partial<Record<EmployeeName, number>> = { 王建国: 0, 李晓明: 0, 吴桂兰: 3, 周强: 4, 冯雪: 5 }
const PICKED: CustomerName[] = ['四方坪超市', '月湖公园小卖部', '开福区机关幼儿园及附属小学联合食堂采购部（含青竹湖校区）']

const DAYS_BEFORE = 14
const DAYS_AHEAD = 7

export function samplePlans(tenant: Tenant): PlannedDay[] {
  const round: Omit<PlannedDay, 'employeeId' | 'date'>[] = [
    ...sampleRoutes(tenant).slice(0, 4).map(({ id, customerIds }) => ({ kind: ROUTE, routeId: id, customerIds } as const)),
    { kind: REST, customerIds: [] },
    { kind: CUSTOM, customerIds: PICKED.map(name => customerNamed(tenant, name).id) },
  ]
  return Object.entries(TURNS).flatMap(([name, turn]) => Array.from({ length: DAYS_BEFORE + 1 + DAYS_AHEAD }, (_, index) => ({
    ...round.at((index - DAYS_BEFORE + turn) % round.length)!,
    employeeId: employeeNamed(tenant, name as EmployeeName).id,
    date: day(index - DAYS_BEFORE),
  })))
}
