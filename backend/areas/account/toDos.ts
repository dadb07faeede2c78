import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { waitingBills } from '../../bills/lists'
import { answer } from '../../kit/envelope'
import { added } from '../../system/catalog'

export const toDos = new Hono<Session>()
  .get('/dashboard/todo/task', c => answer(c, [waitingBills, ...added('toDos')].flatMap(of => of(c.var))))
