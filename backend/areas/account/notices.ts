import type { Session } from '../../system/session'
import type { Member } from '../../system/world'
import type { Notice } from './samples/notices'
import process from 'node:process'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { belongingTo } from '../../kit/make'
import { recordRoutes } from '../../system/recordRoutes'
import { noticesOf } from './samples/notices'

/** Whether a notice pops up over the home tab. The browser tests switch that off: it would be in their way. */
const greets = process.env.GREETING !== 'none'

const popUps = belongingTo<Member, { areWanted: boolean }>(() => ({ areWanted: greets }))

function unread(member: Member): Notice[] {
  return noticesOf(member).rows.filter(notice => !notice.readStatus)
}

export const notices = new Hono<Session>()
  .basePath('/sys/busi/msg')
  .get('/count/published', c => answer(c, unread(c.var.member).length))
  .get('/latest/published', c => answer(c, popUps(c.var.member).areWanted ? unread(c.var.member)[0] : null))
  .get('/not/notice', (c) => {
    popUps(c.var.member).areWanted = false
    return answer(c, 'S_OK')
  })
  .get('/dashboard/list/page', c => answer(c, noticesOf(c.var.member).rows.slice(0, 5)))
  // Whoever opens a notice has read it: the app sends no mark of its own.
  .get('/detail/byid', (c) => {
    const notice = noticesOf(c.var.member).find(c.req.query('id'))
    notice.readStatus = 1
    // A phone app can't load a picture by its path alone: it needs the address of the back end too.
    const msgContent = notice.msgContent.replaceAll('src="/', `src="${new URL(c.req.url).origin}/`)
    return answer(c, { ...notice, msgContent })
  })
  .post('/:action{read|unread|delete}/batch', async (c) => {
    const notices = noticesOf(c.var.member)
    for (const id of await bodyOf<string[]>(c)) {
      if (c.req.param('action') === 'delete')
        notices.remove(id)
      else
        notices.find(id).readStatus = c.req.param('action') === 'read' ? 1 : 0
    }
    return answer(c, 'S_OK')
  })
  .route('/', recordRoutes(c => noticesOf(c.var.member), { list: '/list/page' }))
