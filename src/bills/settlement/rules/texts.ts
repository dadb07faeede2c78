import type { Balance, SettlementSpec, Typed } from '../types'
import type { PaymentLine } from '@/api/bill'
import type { BusiSetup } from '@/common/types'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { isBlank, isGiven, isTurnedRound, totalOf } from './amounts'

// Why an amount can't be taken, as the user reads it; empty when it can.

/** With `sameSign`, the amount must have the same sign as `due`. The total of several payments need not. */
export function amountText(amount: Typed, due: number, { word, bound }: Pick<SettlementSpec, 'word' | 'bound'>, sameSign = false): string {
  const paid = figure(amount ?? '')
  if (sameSign && (due >= 0 ? paid < 0 : paid > 0))
    return `结算金额与${word}须同向`
  if (bound !== 'none' && due >= 0 && paid > due)
    return `结算金额不能大于${word}`
  if (bound === 'both' && due <= 0 && paid < due)
    return `结算金额不能小于${word}`
  return ''
}

/** What is left to pay, introduced by `name`, or how much is paid too much. */
export function restText(name: string, rest: number, due = 0): string {
  const isTooMuch = due >= 0 ? rest < 0 : rest > 0
  return isTooMuch ? `超出金额：￥${Math.abs(rest)}` : `${name}：￥${rest}`
}

/** A balance that isn't known counts as none. */
export function balanceText(amount: Typed, balance: Typed, { compare, short }: Pick<Balance, 'compare' | 'short'>): string {
  if (!isGiven(amount))
    return ''
  const used = figure(amount ?? '')
  const usable = figure(balance ?? '')
  if (compare === 'absolute')
    return Math.abs(used) > Math.abs(usable) ? short : ''
  return (usable >= 0 ? used > usable : used < usable) ? short : ''
}

export function offsetText(chosen: PaymentLine[], due: number, { word, offsetCompare }: Pick<SettlementSpec, 'word' | 'offsetCompare'>): string {
  if (!chosen.length)
    return '请选择冲抵单据'
  const total = totalOf(chosen)
  const isTooMuch = offsetCompare === 'absolute' ? Math.abs(total) > Math.abs(due) : total > due
  return total && isTooMuch ? `冲抵金额不能大于${word}` : ''
}

/** `total` is what the bill comes to before the odd amount is let off. */
export function eraseText(odd: Typed, total: number, { openControlZeroAmount, minZeroAmount, maxZeroAmount }: BusiSetup = {}): string {
  if (isTurnedRound(total, calc(total).minus(figure(odd ?? '')).to2()))
    return '抹零前后金额须同向'
  if (!openControlZeroAmount || isBlank(odd))
    return ''
  const least = isBlank(minZeroAmount) ? 0 : minZeroAmount
  if (Number(odd) < Number(least))
    return `不能小于${least}`
  return !isBlank(maxZeroAmount) && Number(odd) > Number(maxZeroAmount) ? `不能大于${maxZeroAmount}` : ''
}
