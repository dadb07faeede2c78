import type { Session } from '../../system/session'
import type { Member } from '../../system/world'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { belongingTo } from '../../kit/make'
import { firstChoice, menuFor } from '../../system/menu'
import { rightsOf } from '../../system/session'

interface Setting {
  code: string
  setupKind: number
  /** JSON text that only the app reads. */
  configDetail: string
}

const settingsOf = belongingTo<Member, Map<string, Setting>>(() => new Map())

/** A user's own settings. The app reads and saves them by two pairs of paths, which do the same here. */
export const settings = new Hono<Session>()
  .on('POST', ['/sys/busi/personal/common/function/detail', '/sys/busi/personal/detail'], async (c) => {
    const { code, setupKind } = await bodyOf<Setting>(c)
    const { member } = c.var
    const saved = settingsOf(member).get(code)
    if (!saved && code === 'AppCommonFunction')
      return answer(c, { code, setupKind, configDetail: JSON.stringify(firstChoice(menuFor(rightsOf(member)))) })
    return answer(c, saved)
  })
  .on('POST', ['/sys/busi/personal/common/function/save', '/sys/busi/personal/save'], async (c) => {
    const setting = await bodyOf<Setting>(c)
    settingsOf(c.var.member).set(setting.code, setting)
    return answer(c)
  })
  .get('/sys/operator/map/status', (c) => {
    c.var.member.enableEmployeeMap = c.req.query('status') === 'true'
    return answer(c)
  })
