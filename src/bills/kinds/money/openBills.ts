import type { Typed } from '../../settlement/types'
import type { OpenBill } from '@/api/moneyModel'
import { isBlank } from '../../settlement/rules/amounts'

/** Nothing can be received for a bill without an open amount. */
export function isReceivable({ writeoffAbleAmount }: Pick<OpenBill, 'writeoffAbleAmount'>): boolean {
  return Boolean(Number(writeoffAbleAmount))
}

export function dayOf({ businessTime }: Pick<OpenBill, 'businessTime'>): string {
  return (businessTime ?? '').split(' ')[0]
}

/** Why the typed amount can't be received for a bill on which `open` is left; empty when it can. */
export function amountObjection(typed: Typed, open: number): string {
  if (isBlank(typed))
    return '请输入金额'
  const amount = Number(typed)
  if (!amount)
    return '金额不能为0'
  if (open < 0 && (amount > 0 || amount < open))
    return `金额必须在${open}~0之间`
  return open > 0 && (amount < 0 || amount > open) ? `金额必须在0~${open}之间` : ''
}

/** The amount that was entered for a bill, but no more than is open on it now. */
export function withinOpen(entered: number, open: number): number {
  return (entered > 0 ? Math.min : Math.max)(entered, open)
}

/** Dummy bills: the skeleton is drawn from their shape. */
export const PLACEHOLDERS: OpenBill[] = Array.from({ length: 5 }, (_, index) => ({ billId: `placeholder-${index}`, billCatId: 0, writeoffAbleAmount: 0 }))
