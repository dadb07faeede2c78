import type { Context } from 'hono'
import type { BillType, Stored } from '../../bills/billType'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { BillKey } from '@/api/bill'
import type { AuditTrail } from '@/api/moneyModel'
import type { BillCat } from '@/common/config/bills'
import { mapValues, omit, pick } from 'es-toolkit'
import { Hono } from 'hono'
import { actOn } from '../../bills/actions'
import { saveBill } from '../../bills/save'
import { CANCELLED, EFFECTIVE, REVERSED, SAVED } from '../../bills/states'
import { billsOf, book, knownBill } from '../../bills/store'
import { now } from '../../kit/dates'
import { answer, bodyOf } from '../../kit/envelope'

/** Who has brought a bill into the state that it is in now. */
export function trailFor(billState: number, name: string, time = now()): AuditTrail {
  const trails: Record<number, AuditTrail> = {
    [EFFECTIVE]: { validName: name, validTime: time },
    [REVERSED]: { redName: name, redTime: time },
    [CANCELLED]: { cancelName: name, cancelTime: time },
    [SAVED]: { validName: undefined, validTime: undefined },
  }
  return trails[billState] ?? {}
}

function signed({ var: { tenant, member } }: Context<Session>, bill: Stored) {
  return book(tenant, { ...bill, ...trailFor(bill.billState, member.user.name) })
}

/** The app sends a bill whole: what it leaves out is gone. */
export function saveWhole(c: Context<Session>, cat: BillCat, sent: Partial<Stored>, kind?: number) {
  const { name } = c.var.member.user
  const known = knownBill<Stored & AuditTrail>(c.var.tenant, sent.id)
  const { createName = name, createTime = now() } = known ?? {}
  const whole = { ...mapValues(known ?? {}, () => undefined), ...omit(sent, ['tblActions']), createName, createTime, updateName: name }
  return signed(c, saveBill(c, cat, whole, kind))
}

/** Saves and actions that note who did them. `prepare` fills in what the app isn't trusted with. */
export function signedRoutes<B extends Stored>({ cat, actions }: BillType, prepare = (_: Tenant, sent: Partial<B>) => sent): Hono<Session> {
  const routes = new Hono<Session>().basePath(cat.baseUrl).post('/save', async (c) => {
    const sent = prepare(c.var.tenant, await bodyOf<Partial<B>>(c))
    return answer(c, pick(saveWhole(c, cat, sent, Number(c.req.query('tradeActionKind')) || undefined), ['id']))
  })
  for (const [path] of Object.entries(actions).filter(([, { changes }]) => changes)) {
    routes.post(`/${path}`, async (c) => {
      const keys = [await bodyOf<BillKey[]>(c)].flat()
      const handles = actOn(c, path, keys)
      keys.filter((_, index) => handles[index].handleFlag).forEach(({ billId }) => signed(c, billsOf(c.var.tenant).find(billId)))
      return answer(c, { handles })
    })
  }
  return routes
}
