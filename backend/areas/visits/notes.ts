import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer } from '../../kit/envelope'

export const notes = new Hono<Session>()
  .get('/mkt/shorthand/backlog/quantity', c => answer(c, 3))
