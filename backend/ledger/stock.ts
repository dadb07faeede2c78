import type { GoodsItem } from '../master/goods'
import type { WarehouseName } from '../master/warehouses'
import type { Tenant } from '../system/tenants'
import type { BatchQuantity } from '@/api/bill'
import dayjs from 'dayjs'
import { times } from '../kit/amounts'
import { belongingTo, between } from '../kit/make'
import { goodsOf } from '../master/goods'
import { priceTypeNamed } from '../master/priceTypes'
import { warehousesOf } from '../master/warehouses'

/** One kind of goods in one warehouse, in small units. */
export interface Stock {
  quantity: number
  /** Promised to bills that aren't effective yet. */
  locked: number
  /** By production date, the oldest first; empty for goods without batches. */
  batches: BatchQuantity[]
}

/** Goods that are short everywhere but in these places. */
const odd: Record<string, Partial<Record<WarehouseName, number>>> = {
  渔歌酱香白酒: { 主仓库: 3 },
  江畔年货礼盒: {},
  冰河谷啤酒: { 主仓库: -12 },
}

const wellStocked: string[] = ['主仓库', '城东仓', '城西仓'] satisfies WarehouseName[]

function sampleQuantity({ name, goodsSpecs = '', unitList }: GoodsItem, warehouse: string): number {
  if (odd[name])
    return odd[name][warehouse as WarehouseName] ?? 0
  const cases = between(0, wellStocked.includes(warehouse) ? 80 : 3, 'stock', warehouse, name, goodsSpecs)
  const loose = between(0, 5, 'loose', warehouse, name, goodsSpecs)
  return cases * unitList.at(-1)!.convertRelation + loose
}

/** Three batches: one close to its end, the newest from last week. */
function sampleBatches(quantity: number): BatchQuantity[] {
  const third = Math.floor(quantity / 3)
  return [[170, third], [60, third], [7, quantity - 2 * third]]
    .map(([days, quantity]) => ({ manufactureDate: dayjs().subtract(days, 'day').format('YYYY-MM-DD'), quantity }))
    .filter(({ quantity }) => quantity > 0)
}

const stocksOf = belongingTo<Tenant, Map<string, Stock>>(() => new Map())

/** The stock itself: whoever books goods changes it. */
export function stockOf(tenant: Tenant, goodsId: string, warehouseId: string): Stock {
  const stocks = stocksOf(tenant)
  const place = `${goodsId}/${warehouseId}`
  let stock = stocks.get(place)
  if (!stock) {
    const goods = goodsOf(tenant).find(goodsId)
    const quantity = sampleQuantity(goods, warehousesOf(tenant).find(warehouseId).name)
    stock = { quantity, locked: 0, batches: goods.isEnableExpiration ? sampleBatches(quantity) : [] }
    stocks.set(place, stock)
  }
  return stock
}

/** Enough for many bills. */
export function isPlentiful(tenant: Tenant, { id, unitList }: GoodsItem, warehouseId: string): boolean {
  return stockOf(tenant, id, warehouseId).quantity >= 10 * Math.max(10, unitList.at(-1)!.convertRelation)
}

/** What a small unit has cost. */
export function costOf({ baseWholesalePrice }: GoodsItem): number {
  return times(4, baseWholesalePrice, priceTypeNamed('参考采购价').factor)
}

/** Near its end: older than five months. */
export function isOld({ manufactureDate }: BatchQuantity): boolean {
  return dayjs().diff(manufactureDate, 'day') > 150
}
