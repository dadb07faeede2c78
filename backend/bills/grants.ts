import type { Caller } from '../system/session'
import type { Action, Screen, Stored, StoredBill } from './billType'
import { Refusal } from '../kit/envelope'
import { rightsOf } from '../system/session'
import { typeOf } from './registry'

const SCREENS: Screen[] = ['tbList', 'tbListRow', 'tbView', 'tbEdit', 'tbAdd']

function grantsOn(caller: Caller, bill: Stored): Action[] {
  const rights = rightsOf(caller.member)
  return Object.values(typeOf(bill.billCatId).actions).filter(({ right, from, isOffered, isHarmless }) =>
    rights.includes(right)
    && (from?.includes(bill.billState) ?? true)
    && (isOffered?.(bill as StoredBill, caller) ?? true)
    // While a delivery holds a bill, the bill can only be changed where that delivery is settled.
    && (!bill.lockId || isHarmless))
}

/** What the caller may do with a bill on each screen, by the codes of the actions. */
export function tblActionsOf(caller: Caller, bill: Stored): Record<string, number[]> {
  const granted = grantsOn(caller, bill)
  return Object.fromEntries(SCREENS.map(screen =>
    [screen, [...new Set(granted.filter(({ screens = SCREENS }) => screens.includes(screen)).map(({ code }) => code))]]))
}

export function actionOf(bill: Stored, code: number): Action | undefined {
  return Object.values(typeOf(bill.billCatId).actions).find(action => action.code === code)
}

/** Says why the caller can't do the action with this code on a bill, if so. */
export function objectionTo(caller: Caller, bill: Stored, code: number): string | undefined {
  if (grantsOn(caller, bill).some(action => action.code === code || action.standsFor === code))
    return typeOf(bill.billCatId).objection?.(bill as StoredBill, code, caller.tenant)
  if (bill.lockId)
    return '单据正在配送结算，暂时不能修改'
  const { name, from } = actionOf(bill, code) ?? { name: '如此操作', from: [] as number[] }
  return from?.includes(bill.billState) ?? true
    ? `您没有${name}的权限`
    : `【${bill.billNo}】的当前状态不能${name}`
}

export function requireGrant(caller: Caller, bill: Stored, code: number): void {
  const objection = objectionTo(caller, bill, code)
  if (objection)
    throw new Refusal(objection)
}
