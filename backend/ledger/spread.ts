import type { OffsetRow } from '@/api/offsetBill'
import { rounded } from '../kit/amounts'

type Open = Pick<OffsetRow, 'offsetAbleAmount'>

/** The orders in which an amount is spread: by date, negative balances first, positive ones first. */
const ranks: Record<string, (item: Open) => number> = {
  1: () => 0,
  2: ({ offsetAbleAmount }) => Math.sign(offsetAbleAmount),
  3: ({ offsetAbleAmount }) => -Math.sign(offsetAbleAmount),
}

/**
 * Spreads an amount over open items until it is used up. A balance of the opposite sign is taken whole, which leaves more
 * for the items after it. At the end of the queue it is left out, as no item follows to cover it. The rows keep their order.
 */
export function spread<Row extends Open>(rows: Row[], amount: number, order: string): (Row & { offsetAmount: number })[] {
  const rank = ranks[order] ?? ranks[1]
  const queue = [...rows].sort((a, b) => rank(a) - rank(b))
  while (queue.length && Math.sign(queue.at(-1)!.offsetAbleAmount) !== Math.sign(amount))
    queue.pop()
  const shares = new Map<Row, number>()
  let left = amount
  for (const row of queue) {
    const balance = row.offsetAbleAmount
    const isEnough = Math.sign(balance) === Math.sign(left) && Math.abs(balance) >= Math.abs(left)
    const share = isEnough ? left : balance
    shares.set(row, share)
    left = rounded(left - share)
    if (!left)
      break
  }
  return rows.map(row => ({ ...row, offsetAmount: shares.get(row) ?? 0 }))
}
