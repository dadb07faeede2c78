import type { Num } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from './figure'

/** Adds amounts up exactly; one that is empty or half typed adds nothing. */
export function sumOf(amounts: (Num | null | undefined)[]): number {
  return amounts.reduce<number>((sum, amount) => calc(sum).plus(figure(amount)).toNum(), 0)
}

/** Rounds to cents after each addition: three of 10.005 are 30.03. */
export function sumInCents(amounts: (Num | null | undefined)[]): number {
  return amounts.reduce<number>((sum, amount) => calc(sum).plus(figure(amount)).to2(), 0)
}
