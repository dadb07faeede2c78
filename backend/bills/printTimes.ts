import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import { Hono } from 'hono'
import { answer, bodyOf } from '../kit/envelope'
import { belongingTo } from '../kit/make'
import { billsOf } from './store'

/** How many copies of each bill have been printed, by the bill's id. */
export const printTimesOf = belongingTo<Tenant, Map<string, number>>(() => new Map())

/** Adds up the copies of each bill; the next paper says how many there have been. */
export const printTimes = new Hono<Session>()
  .post('/print/times/add', async (c) => {
    const counts = printTimesOf(c.var.tenant)
    for (const { billId, printTimes } of await bodyOf<{ billId: string, printTimes: number }[]>(c)) {
      const { id } = billsOf(c.var.tenant).find(billId)
      counts.set(id, (counts.get(id) ?? 0) + Number(printTimes))
    }
    return answer(c)
  })
