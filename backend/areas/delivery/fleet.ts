import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { carsOf, routesOf } from '../../master/fleet'
import { recordRoutes } from '../../system/recordRoutes'

export const fleet = new Hono<Session>()
  .route('/', recordRoutes(c => carsOf(c.var.tenant), { list: '/car/listPage' }))
  // Unlike the list of cars, this one isn't paged, and its filter is the whole body.
  .post('/customer/delivery/route/list', async c => answer(c, routesOf(c.var.tenant).filter(await bodyOf(c))))
