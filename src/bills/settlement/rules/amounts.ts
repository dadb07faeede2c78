import type { Typed } from '../types'
import type { PaymentLine } from '@/api/bill'
import { sumInCents } from '../../lines/sum'

/** Nothing yet, or only the beginning of a number. */
export function isBlank(amount: Typed): boolean {
  return ['', '-', '.', '-.'].includes(String(amount ?? ''))
}

/** Whether a way of paying counts. A typed "0" does, an amount that the app has set to 0 doesn't. */
export function isGiven(amount: Typed): boolean {
  return amount !== 0 && !isBlank(amount)
}

/** Whether letting off the odd amount would make somebody who pays get money, or the other way round. */
export function isTurnedRound(total: number, due: number): boolean {
  return (total >= 0 && due < 0) || (total <= 0 && due > 0)
}

/** Rounded after each addition, as the server does it. */
export function totalOf(lines: Pick<PaymentLine, 'paymentAmount'>[]): number {
  return sumInCents(lines.map(({ paymentAmount }) => paymentAmount))
}
