import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer } from '../../kit/envelope'
import { materialsOf, wordLists } from '../../master/materials'
import { recordRoutes } from '../../system/recordRoutes'
import { requireRight } from '../../system/session'

export const materials = new Hono<Session>()
  .post('/custom/material/list', c => answer(c, wordLists.map(({ words, ...list }) => list)))
  .get('/custom/material/listByDictCode', c =>
    answer(c, materialsOf(c.var.tenant).rows.filter(({ dictCode }) => dictCode === c.req.query('dictCode'))))
  .use('/custom/material/save', requireRight('bsd:custom:dict:new'))
  .route('/', recordRoutes(c => materialsOf(c.var.tenant), {
    create: '/custom/material/create',
    save: '/custom/material/save',
  }))
