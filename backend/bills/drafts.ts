import type { Session } from '../system/session'
import type { Member } from '../system/world'
import type { BillType } from './billType'
import type { BillDraft } from '@/api/billDraft'
import dayjs from 'dayjs'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../kit/envelope'
import { belongingTo, newId } from '../kit/make'
import { parkedSamples } from './registry'

interface StoredDraft extends BillDraft {
  bill: unknown
}

/** The parked bills of a user, by their category. */
const draftsOf = belongingTo<Member, Record<number, StoredDraft[]>>(() => ({}))

function draftOf(bill: unknown, hoursAgo = 0): StoredDraft {
  return { cacheKey: newId(), createTime: dayjs().subtract(hoursAgo, 'hour').format('YYYY-MM-DD HH:mm:ss'), bill }
}

/** Bills in progress that wait on the server. */
export function draftRoutes({ cat }: BillType): Hono<Session> {
  return new Hono<Session>()
    .use(async (c, next) => {
      draftsOf(c.var.member)[cat.id] ??= parkedSamples(c)
        .filter(({ billCatId }) => billCatId === cat.id)
        .map((bill, index) => draftOf(bill, index + 1))
      await next()
    })
    .post('/save', async (c) => {
      const draft = draftOf(await bodyOf(c))
      const drafts = draftsOf(c.var.member)
      drafts[cat.id] = [draft, ...drafts[cat.id]]
      return answer(c)
    })
    .get('/list', c => answer(c, draftsOf(c.var.member)[cat.id].map(({ cacheKey, createTime }) => ({ cacheKey, createTime }))))
    .get('/getbycachekey', (c) => {
      const draft = draftsOf(c.var.member)[cat.id].find(({ cacheKey }) => cacheKey === c.req.query('cacheKey'))
      if (!draft)
        throw new Refusal('草稿不存在或已被删除')
      return answer(c, draft.bill)
    })
    .get('/delete/bycachekey', (c) => {
      const drafts = draftsOf(c.var.member)
      drafts[cat.id] = drafts[cat.id].filter(({ cacheKey }) => cacheKey !== c.req.query('cacheKey'))
      return answer(c)
    })
    .get('/clean', (c) => {
      draftsOf(c.var.member)[cat.id] = []
      return answer(c)
    })
}
