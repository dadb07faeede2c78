import type { Tenant } from '../system/tenants'
import type { Warehouse } from '@/api/warehouse'
import { belongingTo, idOf } from '../kit/make'
import { containedIn, equalTo, Records } from '../kit/records'

const halls = [
  '主仓库',
  '城东仓',
  '城西仓',
  '酒水仓',
  '粮油仓',
  '冷库',
  '赠品仓',
  '退货仓',
  '临期仓',
  '中转仓',
  '高桥市场三楼临时周转仓（春节备货专用，节后撤销）',
  '样品间',
  '老仓库',
] as const

/** Each sells from his own car. */
const carKeepers = ['李晓明', '周强', '吴桂兰', '郑伟', '冯雪', '褚亮', '沈磊', '杨帆'] as const

type CarName = `${(typeof carKeepers)[number]}车仓`
export type WarehouseName = (typeof halls)[number] | CarName

interface WarehouseRecord extends Warehouse {
  /** Only for a car: who sells from it. Lists show the car only to him and to managers, unless they are asked for all warehouses. */
  keeper?: string
}

export const warehousesOf = belongingTo((tenant: Tenant) => {
  const names: [name: WarehouseName, keeper?: string][] = [
    ...halls.map((name): [WarehouseName] => [name]),
    ...carKeepers.map((keeper): [WarehouseName, string] => [`${keeper}车仓`, keeper]),
  ]
  const rows = names.map(([name, keeper], index): WarehouseRecord => ({
    id: idOf('warehouse', tenant.name, name),
    code: `C${String(index + 1).padStart(2, '0')}`,
    name,
    isStop: name === '老仓库',
    keeper,
  }))
  return new Records(rows, { filters: { keywords: containedIn('name', 'code'), status: equalTo('isStop') } })
})

export function warehouseNamed(tenant: Tenant, name: WarehouseName): Warehouse {
  return warehousesOf(tenant).rows.find(warehouse => warehouse.name === name)!
}
