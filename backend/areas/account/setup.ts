import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Setup } from '../../system/setup'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { dictionaries, rowButtons } from '../../system/dictionaries'
import { requireRight, takeSmsCode } from '../../system/session'
import { objectionsTo, setupOf, typed } from '../../system/setup'

/** Sent with a setup that switches the ledger off: the manager agrees by a code from an SMS. */
interface ManagersConsent {
  mobile?: string
  smsCode?: string
  identificationCode?: string
}

function managerPhone(c: Context<Session>): string {
  return c.var.world.members.find(({ tenant, role }) => tenant === c.var.tenant && role === 'manager')?.user.phone ?? ''
}

export const setup = new Hono<Session>()
  .get('/sys/global/params/detail', c => answer(c, {
    globalSetup: {},
    busiSetup: { ...setupOf(c.var.tenant), isExistAliPayFundAccount: true, isExistWeChatFundAccount: true },
    dictSetup: dictionaries(),
    tlbListRow: rowButtons(),
  }))
  .get('/sys/tenant/setup/info', requireRight('sys:param', 'sys:param:query'), c => answer(c, setupOf(c.var.tenant)))
  .get('/sys/reset/phone', c => answer(c, { phone: managerPhone(c) }))
  .post('/sys/tenant/setup/save', requireRight('sys:param', 'sys:param:query'), async (c) => {
    const { smsCode, identificationCode, mobile, ...sent } = await bodyOf<Setup & ManagersConsent>(c)
    const stored = setupOf(c.var.tenant)
    const wanted = { ...stored, ...typed(sent) }
    const objections = objectionsTo(wanted)
    // Without the ledger its data is gone for good: the tenant's manager has to agree.
    if (!objections.length && stored.enableLedger && !wanted.enableLedger) {
      if (mobile !== managerPhone(c))
        throw new Refusal('关闭总账管理需要管理员手机号的验证码')
      takeSmsCode(c.var.world, mobile, smsCode, identificationCode)
    }
    if (!objections.length)
      Object.assign(stored, wanted)
    return answer(c, objections)
  })
