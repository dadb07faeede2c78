import type { Destination } from '../../trade/reprice'
import type { Line } from '@/api/bill'
import { getRelationGoodsComplete } from '@/api/saleOrder'
import { repriceLines } from '../../trade/reprice'
import { getRelatedLines } from '../selling/reprice'
import { PRICE_TYPE } from './constants'
import { saleOrder } from './trade'

/** The lines of an order with the prices of another customer. Each line keeps its `priceType`, and whether it locks stock. */
export async function repriceOrdered(lines: Line[], destination: Destination): Promise<Line[]> {
  const before = new Map(lines.map(line => [line.id, line]))
  return (await repriceLines(lines, destination, saleOrder)).map(line => ({
    ...line,
    priceType: before.get(line.id)?.priceType ?? PRICE_TYPE.STRATEGY,
    isLockInventory: before.get(line.id)?.isLockInventory ?? false,
  }))
}

/** Like `repriceOrdered`, with the related goods that this customer gets. */
export async function repriceWithRelated(lines: Line[], destination: Destination): Promise<Line[]> {
  const priced = await repriceOrdered(lines, destination)
  const related = await getRelatedLines(priced, destination, saleOrder, getRelationGoodsComplete)
  related.forEach(saleOrder.lines.finish)
  return [...priced, ...related]
}
