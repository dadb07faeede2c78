import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { carsOf, routesOf } from '../../master/fleet'
import { recordRoutes } from '../../system/recordRoutes'

export const fleet = new Hono<Session>()
  .route('/', recordRoutes(c => carsOf(c.var.tenant), { list: '/car/listPage' }))
  // Routes come all at once, and their filters stand at the top of the body.
  .post('/customer/delivery/route/list', async c => answer(c, routesOf(c.var.tenant).filter(await bodyOf(c))))
