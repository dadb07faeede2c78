import type { MoneyType, Rest } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'
import { isOpen } from '../../core/leftWork'
import { withTyped } from '../../core/typed'

/** What was typed and needs a new bill, now that the server has this one. */
export function restFor<B extends MoneyBill>({ partyOf, restOf }: MoneyType<B>, stored: B, typed: B): Rest<B> | undefined {
  return isOpen(stored) && partyOf(stored) === partyOf(typed) ? undefined : restOf(stored, typed)
}

/** A new bill for that. */
export async function anew<B extends MoneyBill>({ api, body }: MoneyType<B>, { bill }: Rest<B>): Promise<B> {
  return withTyped(await api.create(), bill, body, ['billNo'])
}
