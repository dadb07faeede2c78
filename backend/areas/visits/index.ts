import type { Area } from '../area'
import { customerLists } from './customerLists'
import { notes } from './notes'
import { plans } from './plans'
import { dueRevisits, revisits } from './revisits'
import { signing } from './signing'
import { routesOf } from './store'
import { tracks } from './tracks'

export const visits: Area = {
  routes: [plans, customerLists, signing, tracks, notes, revisits],
  customerFilters: {
    visitRouteIds: (tenant, ids) => routesOf(tenant).rows.filter(({ id }) => ids.includes(id)).flatMap(({ customerIds }) => customerIds),
  },
  toDos: dueRevisits,
}
