import type { Versions } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'

export function versionsOf<B extends MoneyBill>({ cat, api, body, partyOf, restOf }: MoneyType<B>): Versions<B> {
  return {
    cat,
    read: id => api.getByid({ id }),
    create: api.create,
    body,
    isNext: (stored, typed) => partyOf(stored) !== partyOf(typed),
    added: restOf,
  }
}
