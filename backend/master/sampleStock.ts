import type { Tenant } from '../system/tenants'
import type { GoodsItem } from './goods'
import type { WarehouseName } from './warehouses'
import type { BatchQuantity } from '@/api/bill'
import dayjs from 'dayjs'
import { sampleNumber } from '../kit/make'
import { warehousesOf } from './warehouses'

/** Goods that are short: their stock in the warehouses named here, in small units. All other warehouses have none. */
const odd: Record<string, Partial<Record<WarehouseName, number>>> = {
  渔歌酱香白酒: { 主仓库: 3 },
  江畔年货礼盒: {},
  冰河谷啤酒: { 主仓库: -12 },
}

const wellStocked: string[] = ['主仓库', '城东仓', '城西仓'] satisfies WarehouseName[]

function sampleQuantity({ name, goodsSpecs = '', unitList }: GoodsItem, warehouse: string): number {
  if (odd[name])
    return odd[name][warehouse as WarehouseName] ?? 0
  const cases = sampleNumber(0, wellStocked.includes(warehouse) ? 80 : 3, 'stock', warehouse, name, goodsSpecs)
  const loose = sampleNumber(0, 5, 'loose', warehouse, name, goodsSpecs)
  return cases * unitList.at(-1)!.convertRelation + loose
}

/** Three batches: one close to its end, the newest from last week. */
function sampleBatches(quantity: number): BatchQuantity[] {
  const third = Math.floor(quantity / 3)
  return [[170, third], [60, third], [7, quantity - 2 * third]]
    .map(([days, quantity]) => ({ manufactureDate: dayjs().subtract(days, 'day').format('YYYY-MM-DD'), quantity }))
    .filter(({ quantity }) => quantity > 0)
}

/** What lies in a warehouse once all sample bills are booked, in small units. */
export function sampleStock(tenant: Tenant, goods: GoodsItem, warehouseId: string): { quantity: number, batches: BatchQuantity[] } {
  const quantity = sampleQuantity(goods, warehousesOf(tenant).find(warehouseId).name)
  return { quantity, batches: goods.isEnableExpiration ? sampleBatches(quantity) : [] }
}

/** Enough for many bills. */
export function isPlentiful(tenant: Tenant, goods: GoodsItem, warehouseId: string): boolean {
  return sampleStock(tenant, goods, warehouseId).quantity >= 10 * Math.max(10, goods.unitList.at(-1)!.convertRelation)
}
