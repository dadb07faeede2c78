import { calc } from '@/common/utils/calc'

/** An amount as the cards show it: the yuan large, the decimals small. */
export function splitAmount(amount: number | string): [yuan: string, decimals: string] {
  const [yuan, decimals] = calc(amount).toFixed(2).split('.')
  return [yuan, decimals]
}
