import type { BillFilter } from '@/bills/list/filter'
import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { NOT_ZERO } from './stock'

export const STATUS_OPTIONS = [{ id: '0', name: '全部' }, { id: '1', name: '启用' }, { id: '2', name: '停用' }]

export interface StockFilter {
  keywords: string
  kinds: TreeChoice[]
  warehouses: SelectorOption[]
  status?: SelectorOption
  hidesZero: boolean
  orders: BillFilter['orders']
}

export function allStock(): StockFilter {
  return { keywords: '', kinds: [], warehouses: [], status: undefined, hidesZero: false, orders: [] }
}

export function conditionOf({ keywords, kinds, warehouses, status, hidesZero }: StockFilter) {
  return {
    aggrLabels: '10',
    aggrType: '10',
    keywords,
    goodsKindsIds: kinds.map(({ id }) => id),
    warehouseIds: warehouses.map(({ id }) => id),
    isStop: { 1: [false], 2: [true] }[String(status?.id)] ?? null,
    ...hidesZero && NOT_ZERO,
  }
}
