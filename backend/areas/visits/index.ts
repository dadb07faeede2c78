import type { Area } from '../area'
import { commission } from './commission'
import { customerLists } from './customerLists'
import { detail } from './detail'
import { notes } from './notes'
import { plans } from './plans'
import { records } from './records'
import { dueRevisits, revisits } from './revisits'
import { salesFlow } from './salesFlow'
import { visitSales } from './samples/sales'
import { signing } from './signing'
import { routesOf } from './store'
import { tracks } from './tracks'

export const visits: Area = {
  routes: [plans, customerLists, detail, signing, records, tracks, notes, revisits, salesFlow],
  customerFilters: {
    visitRouteIds: (tenant, ids) => routesOf(tenant).rows.filter(({ id }) => ids.includes(id)).flatMap(({ customerIds }) => customerIds),
  },
  users: [{
    phone: '13800000021',
    password: '123456',
    name: '吴桂兰',
    about: '业务员，一个账套，今天跑天心线',
    places: [{ tenant: '东桥食品批发', role: 'salesman' }],
  }],
  samples: visitSales,
  reports: commission,
  toDos: dueRevisits,
}
