import type { FeeTotalRow } from '@/api/reportModel'
import type { Period } from '@/components/public/range-buttons/period'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'
import { datesOf } from '@/components/public/range-buttons/period'

export const FEE_REPORT = 'report.income.expenditure.bsd.finance.income.expenditure'

/** Where the trend finds the condition of the report that has opened it. */
export const TREND_KEY = 'Report-Fee-Total'

export const actions = [{ text: '一级', value: 1 }, { text: '二级', value: 2 }, { text: '三级', value: 3 }, { text: '四级', value: 4 }]

export interface FeeFilter {
  period: Period
  treeLevel: number
  /** The fee item whose bills are listed; its id is its code. Without an item, the report is the tree of all fees. */
  item?: { id: string, name: string }
}

const ALL_FEES = ['1', '2', '3', '4']

export function feeCondition({ period, treeLevel, item }: FeeFilter) {
  return { incomeExpenditureCodes: item?.id ?? ALL_FEES, dateType: BUSINESS_DATE.value, ...datesOf(period, ''), ...!item && { treeLevel } }
}

export type FeeReportCondition = Partial<ReturnType<typeof feeCondition>>

/** From the third level on only the top of each branch and its ends are shown. */
export function showList(rows: FeeTotalRow[], treeLevel: number): FeeTotalRow[] {
  const isParent = ({ incomeExpenditureFullName: path }: FeeTotalRow) => rows.some(row => row.incomeExpenditureFullName?.startsWith(`${path}/`))
  return treeLevel <= 2 ? rows : rows.filter(row => Number(row.treeLevel) === 1 || !isParent(row))
}

/** What the address of the detail carries. */
export interface FeeDrillDown {
  id: string
  name: string
  queryData?: { dateKind: string, dateRangeKind: Period['kind'], daterange?: string[], treeLevel: number }
}

export function detailUrl(row: FeeTotalRow, { period, treeLevel }: FeeFilter): string {
  const query: FeeDrillDown = {
    id: row.incomeExpenditureCode,
    name: row.incomeExpenditureName,
    queryData: { dateKind: BUSINESS_DATE.value, dateRangeKind: period.kind, daterange: period.days ?? [], treeLevel },
  }
  return `/pages/report/feeTotal/detail?query=${encodeURIComponent(JSON.stringify(query))}`
}
