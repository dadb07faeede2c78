import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { saleBoard, saleTrend } from './board'
import { figuresFor } from './figures'

interface RangeQuery { dateRangeKind: number }

export const home = new Hono<Session>()
  .post('/dashboard/data/board', async (c) => {
    const { dateRangeKind } = await bodyOf<RangeQuery>(c)
    switch (Number(dateRangeKind)) {
      case 10: return answer(c, figuresFor(c.var.member, saleBoard(c.var.tenant, 'day')))
      case 20: return answer(c, figuresFor(c.var.member, saleBoard(c.var.tenant, 'month')))
      default: throw new Refusal(`没有这个日期范围：${dateRangeKind}`)
    }
  })
  .post('/dashboard/sale/trend', async (c) => {
    const { dateRangeKind } = await bodyOf<RangeQuery>(c)
    switch (Number(dateRangeKind)) {
      case 51: return answer(c, saleTrend(c.var.tenant, 7, 'day'))
      case 55: return answer(c, saleTrend(c.var.tenant, 30, 'day'))
      case 58: return answer(c, saleTrend(c.var.tenant, 12, 'month'))
      default: throw new Refusal(`没有这个日期范围：${dateRangeKind}`)
    }
  })
