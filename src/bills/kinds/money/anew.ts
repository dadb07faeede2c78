import type { MoneyType, Rest } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'
import { omit, pick } from 'es-toolkit'
import { isOpen } from '../../core/leftWork'

const STEPS = ['create', 'update', 'valid', 'red', 'cancel', 'commit', 'examine'] as const

/** What the server says of a bill, and nobody types. */
const ITS_OWN = [
  'id',
  'billId',
  'billNo',
  'billState',
  'billStateName',
  'tblActions',
  ...STEPS.flatMap(step => [`${step}Name`, `${step}Time`] as const),
] as const

/** That bill of the server, with what was typed on the phone in place of its own content. */
export function withContent<B extends Partial<MoneyBill>>(bill: Partial<MoneyBill>, typed: B): B {
  return { ...omit(typed as MoneyBill, ITS_OWN), ...pick(bill as MoneyBill, ITS_OWN) } as unknown as B
}

/** Of a bill that has arrived: what was typed since and must not come onto it, so that it needs another one. */
export function restFor<B extends MoneyBill>({ restOf }: Pick<MoneyType<B>, 'restOf'>, stored: B, typed: B): Rest<B> | undefined {
  const rest = restOf(stored, typed)
  return rest && (rest.isAll || !isOpen(stored)) ? rest : undefined
}
