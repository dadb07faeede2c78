import { calc } from '@/common/utils/calc'

/** An amount as its field shows it, with two decimals; empty for what is no number. */
export function amountText(typed: unknown): string {
  const amount = Number.parseFloat(String(typed))
  return Number.isNaN(amount) ? '' : calc(amount).toFixed(2)
}
