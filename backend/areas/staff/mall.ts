import type { Context } from 'hono'
import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { requireLogin, requireTenant } from '../../system/session'
import { shopUsersOf, userGroups } from './shopUsers'

/** The online shop is a system of its own: it answers in JSON text, and is told the tenant once more. */
function reply(c: Context<Session>, tenantId: unknown, data: () => unknown): Response {
  if (tenantId !== c.var.tenant.tenantId)
    throw new Refusal('您不属于该商城')
  return answer(c, JSON.stringify({ Status: 1, Message: '', Data: data() }))
}

export const mall = new Hono<Session>()
  .basePath('/prod-api/Api/Web')
  .use(requireLogin, requireTenant)
  .post('/getUserInfoList', async (c) => {
    const { tenantId, pagenum, pagesize, ...data } = await bodyOf<{ tenantId: string, pagenum: number, pagesize: number }>(c)
    return reply(c, tenantId, () => {
      const { records, total } = shopUsersOf(c.var.tenant).page({ data, page: { current: pagenum, size: pagesize } })
      return { rows: records, Total: total }
    })
  })
  .get('/getUserGroupList', c => reply(c, c.req.query('tenantId'), () => userGroups))
  .get('/getShopBarcode', c => reply(c, c.req.query('renterId'), () => ({
    cxcbarcodeurl: `${new URL(c.req.url).origin}/media/shops/${c.var.tenant.tenantId}.gif`,
  })))
