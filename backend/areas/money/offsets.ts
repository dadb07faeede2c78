import type { Session } from '../../system/session'
import type { OffsetQuery } from '@/api/offsetBill'
import { Hono } from 'hono'
import { isWithin } from '../../kit/dates'
import { answer, bodyOf } from '../../kit/envelope'
import { OFFSET_BOOKS, openItems } from '../../ledger/balances'
import { spread } from '../../ledger/spread'

/** Open bills that can pay a part of another. */
export const offsets = new Hono<Session>()
  .post('/bill/fee/expense/query/offset/bill', async (c) => {
    const query = await bodyOf<OffsetQuery>(c)
    const { billId, comegoId, offsetKind, keywords = '', isAutomaticAssign, assignAmount, automaticAssignOrder = '1' } = query
    const items = openItems(c.var.tenant, OFFSET_BOOKS[offsetKind], comegoId, billId).filter(({ billNo, summary, businessTime }) =>
      `${billNo} ${summary}`.includes(keywords) && isWithin(businessTime, query))
    return answer(c, isAutomaticAssign ? spread(items, Number(assignAmount), automaticAssignOrder) : items)
  })
