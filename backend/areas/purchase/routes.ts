import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { purchaseHistory } from '../../bills/history'
import { recordRoutes } from '../../system/recordRoutes'

export const purchases = new Hono<Session>()
  .route('/', recordRoutes(c => purchaseHistory(c.var.tenant), { list: '/bill/purchase/history/list/page' }))
