import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { billsOf } from '../../bills/store'
import { answer, bodyOf } from '../../kit/envelope'
import { BILL_PATHS, printTimesOf } from './papers'

/** Adds up the copies of each bill; the next paper says how many there have been. */
export const printCounts = new Hono<Session>()
  .on('POST', BILL_PATHS.map(base => `${base}/print/times/add`), async (c) => {
    const counts = printTimesOf(c.var.tenant)
    for (const { billId, printTimes } of await bodyOf<{ billId: string, printTimes: number }[]>(c)) {
      const { id } = billsOf(c.var.tenant).find(billId)
      counts.set(id, (counts.get(id) ?? 0) + Number(printTimes))
    }
    return answer(c)
  })
