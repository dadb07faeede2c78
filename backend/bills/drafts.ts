import type { Session } from '../system/session'
import type { Member } from '../system/world'
import type { BillDraft } from '@/api/billDraft'
import dayjs from 'dayjs'
import { Hono } from 'hono'
import { CATS, getBillCatById } from '../../src/common/config/bills'
import { answer, bodyOf, Refusal } from '../kit/envelope'
import { belongingTo, newId } from '../kit/make'
import { parkedSamples } from './registry'

interface StoredDraft extends BillDraft {
  bill: unknown
}

/** Each user has his own, by the path of their kind of bill. */
const draftsOf = belongingTo<Member, Record<string, StoredDraft[]>>(() => ({}))

function draftOf(bill: unknown, hoursAgo = 0): StoredDraft {
  return { cacheKey: newId(), createTime: dayjs().subtract(hoursAgo, 'hour').format('YYYY-MM-DD HH:mm:ss'), bill }
}

function draftRoutes(path: string): Hono<Session> {
  return new Hono<Session>()
    .basePath(`${path}/cache`)
    .use(async (c, next) => {
      draftsOf(c.var.member)[path] ??= parkedSamples(c)
        .filter(({ billCatId }) => getBillCatById(billCatId)?.baseUrl === path)
        .map((bill, index) => draftOf(bill, index + 1))
      await next()
    })
    .post('/save', async (c) => {
      const draft = draftOf(await bodyOf(c))
      const drafts = draftsOf(c.var.member)
      drafts[path] = [draft, ...drafts[path]]
      return answer(c)
    })
    .get('/list', c => answer(c, draftsOf(c.var.member)[path].map(({ cacheKey, createTime }) => ({ cacheKey, createTime }))))
    .get('/getbycachekey', (c) => {
      const draft = draftsOf(c.var.member)[path].find(({ cacheKey }) => cacheKey === c.req.query('cacheKey'))
      if (!draft)
        throw new Refusal('草稿不存在或已被删除')
      return answer(c, draft.bill)
    })
    .get('/delete/bycachekey', (c) => {
      const drafts = draftsOf(c.var.member)
      drafts[path] = drafts[path].filter(({ cacheKey }) => cacheKey !== c.req.query('cacheKey'))
      return answer(c)
    })
    .get('/clean', (c) => {
      draftsOf(c.var.member)[path] = []
      return answer(c)
    })
}

/** Bills in progress that wait on the server: any kind of bill can. */
export const drafts = new Hono<Session>()
for (const { baseUrl } of Object.values(CATS)) {
  if (baseUrl)
    drafts.route('/', draftRoutes(baseUrl))
}
