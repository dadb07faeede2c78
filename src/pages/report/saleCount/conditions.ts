import type { StatisticType } from './columns'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import { STATES } from '@/bills/core/actions'
import { stateOption } from '@/bills/list/states'
import { idsOf, namesOf } from '../choices'

export interface Named {
  id: string
  name: string
}

export const LISTS = [
  'handledList',
  'goodsList',
  'brandList',
  'warehouseList',
  'goodskinds',
  'returnReason',
  'department',
  'saleSpecial',
  'customerArea',
  'supplierList',
  'customerTypes',
  'customerLevels',
  'states',
  'dataSourceTypes',
  'statisticType',
  'treeLevel',
] as const

/** What a drill-down adds to the filter. The filter page returns these keys unchanged, unless the user resets the filter. */
interface DrillDownKeys {
  customerIds?: string[]
  handledIds?: string[]
  deptIdList?: Named[]
  saleSpecialIds?: string[]
  rejectedReasons?: Named[]
  onlyReturn?: boolean
  grossProfitType?: number
}

export type SaleCountCondition = { [list in typeof LISTS[number]]?: Named[] } & DrillDownKeys & { onlyHasSubsidyGoods?: boolean }

export const SALES: Named = { id: 'sales_statistics', name: '销售' }
export const RETURNS: Named = { id: 'return_statistics', name: '销售退货' }

/** Reversed bills and their reversals are both counted: they cancel each other out. */
export const COUNTED_STATES: Named[] = [STATES.VALID, STATES.WRITEOFF, STATES.WOBILL].map(stateOption)

const asksFor = ({ statisticType }: SaleCountCondition, side: Named) => statisticType?.some(({ id }) => id === side.id) || undefined

export const isReturnsOnly = (condition: SaleCountCondition) => Boolean(asksFor(condition, RETURNS) && !asksFor(condition, SALES))

export function statisticTypeOf(columnCode: string, condition: SaleCountCondition): StatisticType {
  if (columnCode === 'return.reason' || isReturnsOnly(condition))
    return 'return'
  return asksFor(condition, SALES) && !asksFor(condition, RETURNS) ? 'sale' : 'net'
}

function sharedCondition(condition: SaleCountCondition, { type, range, customDate: [beginTime, endTime] }: DateSelection) {
  return {
    dateType: type,
    dateRangeKind: range,
    beginTime,
    endTime,
    sales_statistics: asksFor(condition, SALES),
    return_statistics: asksFor(condition, RETURNS),
    dataSourceTypes: idsOf(condition.dataSourceTypes),
    states: idsOf(condition.states),
    brandIds: idsOf(condition.brandList),
    customerAreaIds: idsOf(condition.customerArea),
    customerLevels: idsOf(condition.customerLevels),
    customerTypes: namesOf(condition.customerTypes),
    deptIdList: idsOf(condition.department ?? condition.deptIdList),
    goodsIds: idsOf(condition.goodsList),
    goodsKindsIds: idsOf(condition.goodskinds),
    handledIds: idsOf(condition.handledList) ?? condition.handledIds,
    rejectedReasons: namesOf(condition.returnReason ?? condition.rejectedReasons),
    supplierIds: idsOf(condition.supplierList),
    warehouseIds: idsOf(condition.warehouseList),
    onlyHasSubsidyGoods: condition.onlyHasSubsidyGoods,
  }
}

export function statisticsCondition(condition: SaleCountCondition, date: DateSelection) {
  const shared = sharedCondition(condition, date)
  const [level] = condition.treeLevel ?? []
  return {
    ...shared,
    net_sales_statistics: shared.sales_statistics === shared.return_statistics,
    show_gross_profit: true,
    saleSpecialCodes: idsOf(condition.saleSpecial),
    treeLevel: level && Number(level.id),
  }
}

export function detailCondition(condition: SaleCountCondition, date: DateSelection) {
  const { customerIds, onlyReturn, grossProfitType } = condition
  const saleSpecialIds = idsOf(condition.saleSpecial) ?? condition.saleSpecialIds
  return { ...sharedCondition(condition, date), saleSpecialIds, customerIds, onlyReturn, grossProfitType }
}
