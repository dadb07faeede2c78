import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { ShopUser } from '@/api/shopUser'
import { pick } from 'es-toolkit'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { demand, holds } from '../../system/keeping'
import { requireLogin, requireTenant } from '../../system/session'
import { DISABLED, ENABLED, shopUsersOf, userGroups, WAITING } from './shopUsers'

const RIGHT = 'shop:user'

const EDITED = ['UName', 'Phone', 'Pwd', 'CustomerID', 'CustomerName', 'CustomerNumber', 'UserGroupID', 'UserGroupName', 'remark'] as const

/** The online shop is a system of its own: it answers and refuses in JSON text, and is told the tenant once more. */
function reply(c: Context<Session>, tenantId: unknown, data: () => unknown): Response {
  if (tenantId !== c.var.tenant.tenantId)
    throw new Refusal('您不属于该商城')
  try {
    return answer(c, JSON.stringify({ Status: 1, Message: '', Data: data() }))
  }
  catch (failure) {
    if (!(failure instanceof Refusal))
      throw failure
    return answer(c, JSON.stringify({ Status: 0, Message: failure.message, Data: null }))
  }
}

function save(c: Context<Session>, sent: ShopUser): void {
  demand(c, RIGHT)
  const users = shopUsersOf(c.var.tenant)
  const user = users.find(sent.id)
  if (!sent.UName || !sent.Phone || !sent.Pwd)
    throw new Refusal('用户名称、手机号和密码不能为空')
  if (users.rows.some(other => other !== user && other.Phone === sent.Phone))
    throw new Refusal('该手机号已被其他用户使用')
  Object.assign(user, pick(sent, EDITED))
}

/** Nothing is changed unless all of these users still wait for their review (`isReview`), or all have had it. */
function setState(c: Context<Session>, ids: string[], state: string, isReview: boolean): void {
  demand(c, RIGHT)
  const users = ids.map(id => shopUsersOf(c.var.tenant).find(id))
  if (users.some(user => (user.state === WAITING) !== isReview))
    throw new Refusal(isReview ? '该用户已审核' : '该用户尚未审核')
  users.forEach(user => Object.assign(user, { state, State: Number(state) }))
}

export const mall = new Hono<Session>()
  .basePath('/prod-api/Api/Web')
  .use(requireLogin, requireTenant)
  .post('/getUserInfoList', async (c) => {
    const { tenantId, pagenum, pagesize, ...data } = await bodyOf<{ tenantId: string, pagenum: number, pagesize: number }>(c)
    return reply(c, tenantId, () => {
      const { records, total } = shopUsersOf(c.var.tenant).page({ data, page: { current: pagenum, size: pagesize } })
      // The home tab of every user counts those who wait for a review: so all may ask, but only some get the passwords.
      return { rows: holds(c, RIGHT) ? records : records.map(({ Pwd, ...user }) => user), Total: total }
    })
  })
  .post('/saveUserInfo', async (c) => {
    const sent = await bodyOf<ShopUser>(c)
    return reply(c, sent.tenantId, () => save(c, sent))
  })
  .post('/batchUpdateStateUserInfo', async (c) => {
    const { tenantId, UID, State } = await bodyOf<{ tenantId: string, UID: string[], State: number }>(c)
    return reply(c, tenantId, () => setState(c, UID, State ? DISABLED : ENABLED, false))
  })
  .post('/batchReviewUserInfo', async (c) => {
    const { tenantId, UID } = await bodyOf<{ tenantId: string, UID: string[] }>(c)
    return reply(c, tenantId, () => setState(c, UID, ENABLED, true))
  })
  .get('/getUserGroupList', c => reply(c, c.req.query('tenantId'), () => userGroups))
  .get('/getShopBarcode', c => reply(c, c.req.query('renterId'), () => ({
    cxcbarcodeurl: `${new URL(c.req.url).origin}/media/shops/${c.var.tenant.tenantId}.gif`,
  })))
