import type { GoodsItem } from '../master/goods'
import type { Tenant } from '../system/tenants'
import type { Posting } from './ledger'
import type { BatchQuantity, Line } from '@/api/bill'
import dayjs from 'dayjs'
import { groupBy } from 'es-toolkit'
import { rounded } from '../kit/amounts'
import { priceOf } from '../master/prices'
import { ledgerOf, readingOf, totalOf } from './ledger'

/** One kind of goods in one warehouse, in small units. */
interface Stock {
  quantity: number
  /** Promised to other bills. */
  locked: number
  /** By production date, the oldest first; empty for goods without batches. */
  batches: BatchQuantity[]
}

export function stockOf(tenant: Tenant, goodsId: string, warehouseId: string, forBill?: string): Stock {
  const entries = ledgerOf(tenant).entries({ book: 'stock', of: warehouseId, item: goodsId })
  const { balance, held } = readingOf(entries, forBill)
  const batches = Object.entries(groupBy(entries.filter(({ batch, holds }) => batch && !holds), ({ batch }) => batch!))
    .map(([manufactureDate, entries]) => ({ manufactureDate, quantity: totalOf(entries) }))
    .filter(({ quantity }) => quantity > 0)
    .sort((a, b) => a.manufactureDate.localeCompare(b.manufactureDate))
  return { quantity: balance, locked: held, batches }
}

export const IN = 1
export const OUT = -1

type Moved = Pick<Line, 'goodsId' | 'warehouseId' | 'quantity' | 'manufactureDate' | 'billManufactureDate'>

/** Moves lines into or out of their warehouses, under their production dates. Outgoing goods without a date come from the oldest batches. */
export function stockPostings(tenant: Tenant, lines: Moved[], direction: typeof IN | typeof OUT): Posting[] {
  const postings: Posting[] = []
  for (const { goodsId: item, warehouseId: of = '', quantity, manufactureDate, billManufactureDate } of lines) {
    let left = Number(quantity) * direction
    const move = (amount: number, batch?: string) => {
      postings.push({ book: 'stock', of, item, batch, amount })
      left = rounded(left - amount, 3)
    }
    for (const batch of billManufactureDate ?? [])
      move(batch.quantity * direction, batch.manufactureDate)
    if (left < 0 && !manufactureDate) {
      for (const batch of stockOf(tenant, item, of).batches) {
        const gone = totalOf(postings.filter(other => other.of === of && other.item === item && other.batch === batch.manufactureDate))
        move(-Math.min(-left, Math.max(batch.quantity + gone, 0)), batch.manufactureDate)
      }
    }
    move(left, manufactureDate || undefined)
  }
  return postings.filter(({ amount }) => amount)
}

/** What a small unit has cost. */
export function costOf(goods: GoodsItem): number {
  return priceOf(goods, '参考采购价', 0)
}

/** A batch counts as old when it was made more than five months ago. */
export function isOld({ manufactureDate }: BatchQuantity): boolean {
  return dayjs().diff(manufactureDate, 'day') > 150
}
