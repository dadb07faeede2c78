import type { Named, SaleCountCondition } from './conditions'
import type { Figures } from '@/api/reportModel'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import { isEqual, pickBy } from 'es-toolkit'
import { getBeginEndTime } from '@/common/utils/dateRange'
import { isPresent } from '@/common/utils/validate'
import { CUSTOM, UNLIMITED } from '@/components/public/pub-picker-type/selection'
import { COUNTED_STATES } from './conditions'
import { detailPageConfig, THIS_MONTH } from './config'
import { dimensionOptions } from './dimensions'

/** What the statistics hand to the detail: their filter, and the row that was tapped. */
export interface SaleCountDrillDown extends SaleCountCondition {
  rowData?: Figures
  columnCode?: string
  dateRange?: DateSelection
}

const named = (id: unknown, name: unknown = id): Named[] => [{ id: String(id ?? ''), name: String(name ?? '') }]

/** What the tapped row adds to the filter. Its department or return reason takes the place of those that were filtered by. */
function keysOf(columnCode: string, row: Figures): SaleCountCondition {
  const one = (field: string) => [String(row[field] ?? '')]
  switch (columnCode) {
    case 'customer': return { customerIds: one('customerId') }
    case 'salesman': return { handledIds: one('employeeId') }
    case 'department': return { department: undefined, deptIdList: named(row.departmentId, row.departmentName) }
    case 'special': return { saleSpecialIds: one('saleSpecialCode') }
    case 'return.reason': return { onlyReturn: true, grossProfitType: 0, returnReason: undefined, rejectedReasons: named(row.returnReason) }
    default: return {}
  }
}

export function drillDown(condition: SaleCountCondition, columnCode: string, rowData: Figures, dateRange: DateSelection): SaleCountDrillDown {
  return { ...condition, ...keysOf(columnCode, rowData), rowData, columnCode, dateRange }
}

const IDENTITIES: [list: keyof SaleCountCondition, id: string, name: string][] = [
  ['handledList', 'employeeId', 'employeeName'],
  ['goodsList', 'goodsId', 'goodsName'],
  ['brandList', 'brandId', 'brandName'],
  ['warehouseList', 'warehouseId', 'warehouseName'],
  ['deptIdList', 'departmentId', 'departmentName'],
  ['supplierList', 'supplierId', 'supplierName'],
  ['customerArea', 'customerAreaId', 'customerAreaName'],
  ['saleSpecial', 'saleSpecialCode', 'saleSpecialName'],
  ['goodskinds', 'goodsKindsId', 'goodsKindsName'],
]

function identitiesOf(row: Figures): SaleCountCondition {
  const records = IDENTITIES.filter(([, id]) => row[id]).map(([list, id, name]) => [list, named(row[id], row[name])])
  const words = ['customerTypes', 'customerLevels'].flatMap((list) => {
    const texts: unknown = row[list]
    return Array.isArray(texts) && texts.length ? [[list, texts.flatMap(text => named(text))]] : []
  })
  return Object.fromEntries([...records, ...words])
}

/** A range that the detail doesn't offer becomes a custom one of the same days. */
function offered(date: DateSelection): DateSelection {
  if ([...detailPageConfig.dateRangeList, UNLIMITED, CUSTOM].some(({ value }) => value === date.range))
    return { type: date.type, range: date.range, customDate: date.customDate }
  const { start = '', end = '' } = getBeginEndTime(date.range)
  return { type: date.type, range: CUSTOM.value, customDate: [start, end] }
}

/** Names the row that was tapped, as long as the filter is still about it. */
export function subjectOf({ rowData = {}, columnCode = '' }: SaleCountDrillDown, condition: SaleCountCondition): string {
  const current: SaleCountCondition = { ...condition, deptIdList: condition.department ?? condition.deptIdList }
  const ofRow = pickBy({ ...identitiesOf(rowData), ...keysOf(columnCode, rowData) }, isPresent)
  if (Object.entries(ofRow).some(([field, chosen]) => !isEqual(current[field as keyof SaleCountCondition], chosen)))
    return ''
  const titles = dimensionOptions.find(dimension => dimension.columnCode === columnCode)?.columns.filter(({ disabled }) => disabled) ?? []
  return titles.map(({ name, field }) => `${name}：${rowData[field] ?? ''}`).join('　')
}

/** The filter with which the detail opens. */
export function takenOver({ rowData = {}, columnCode, dateRange = THIS_MONTH, ...filter }: SaleCountDrillDown, isFromReport: boolean) {
  const condition: SaleCountCondition = { ...filter, ...identitiesOf(rowData) }
  if (!isFromReport)
    condition.states ??= COUNTED_STATES
  return { condition, date: offered(dateRange) }
}
