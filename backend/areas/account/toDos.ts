import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer } from '../../kit/envelope'
import { added } from '../../system/catalog'

export const toDos = new Hono<Session>()
  .get('/dashboard/todo/task', c => answer(c, added('toDos').flatMap(of => of(c.var))))
