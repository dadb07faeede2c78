import type { Versions } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { Num } from '@/api/bill'
import type { MoneyBill } from '@/api/moneyModel'
import { figure } from '../../lines/calculation'

/** One by one: a kind that was taken away is missing, and not empty. The server adds which bills have paid. */
function paidIn(payments: object = {}): unknown {
  const isPaid = (paid: unknown) => Array.isArray(paid) ? paid.length > 0 : figure(paid as Num) !== 0
  const kinds = Object.entries(payments).filter(([kind, paid]) => !kind.endsWith('Details') && isPaid(paid)).sort()
  return Array.isArray(payments) ? payments : kinds.map(([kind, paid]) => ({ [kind]: paid }))
}

export function versionsOf<B extends MoneyBill>({ cat, api, body, partyOf, restOf }: MoneyType<B>): Versions<B> {
  return {
    cat,
    read: id => api.getByid({ id }),
    create: api.create,
    body: bill => ({ ...body(bill), payments: paidIn((bill as { payments?: object }).payments) }),
    isNext: (stored, typed) => partyOf(stored) !== partyOf(typed),
    added: restOf,
  }
}
