import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { employeesOf, operatorsOf } from '../../master/staff'
import { recordRoutes } from '../../system/recordRoutes'

export const records = new Hono<Session>()
  .route('/', recordRoutes(c => employeesOf(c.var.tenant), { list: '/employee/listPage' }))
  .route('/', recordRoutes(c => operatorsOf(c.var.tenant), { list: '/sys/operator/listPage' }))
