import type { Session } from '../../system/session'
import { Hono } from 'hono'
import { billsOf } from '../../bills/store'
import { pictures } from '../../system/pictures'
import { htmlOf } from './html'
import { paperOf } from './papers'
import { toPng } from './picture'

const A4_WIDTH = 210

/** What a shared link opens, for somebody without a login. */
export const sharedBills = new Hono<Session>()
  .get('/mbiz/imgs/share_logo.png', async c => c.body((await toPng(pictures.carton)).buffer, 200, { 'Content-Type': 'image/png' }))
  .get('/mbiz/share/view', (c) => {
    const { tenantId, userId, billId, billCat } = c.req.query()
    const member = c.var.world.members.find(({ user, tenant }) => tenant.tenantId === tenantId && user.userId === userId)
    const bill = member && billsOf(member.tenant).rows.find(({ id, billCatId }) => id === billId && String(billCatId) === billCat)
    return bill ? c.html(htmlOf([paperOf(bill)], 'receipt', A4_WIDTH)) : c.notFound()
  })
