import type { Area } from '../area'
import { commission } from './commission'
import { customerLists } from './customerLists'
import { detail } from './detail'
import { notes } from './notes'
import { plans } from './plans'
import { records } from './records'
import { dueRevisits, revisits } from './revisits'
import { salesFlow } from './salesFlow'
import { signing } from './signing'
import { routesOf } from './store'
import { tracks } from './tracks'

export const visits: Area = {
  routes: [plans, customerLists, detail, signing, records, tracks, notes, revisits, salesFlow],
  customerFilters: {
    visitRouteIds: (tenant, ids) => routesOf(tenant).rows.filter(({ id }) => ids.includes(id)).flatMap(({ customerIds }) => customerIds),
  },
  reports: commission,
  toDos: dueRevisits,
}
