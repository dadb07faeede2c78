import type { CommissionSummary } from '@/api/commission'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import { toPairParams } from '@/common/utils/index'
import { BASES, figureText } from '../bases'

export type CardLine = ReturnType<typeof cardLines>[number]

/** The total, and each base on which the employee has sold anything. None when he has sold nothing at all. */
export function cardLines(row: CommissionSummary) {
  const lines = BASES.filter(({ figure }) => Number(row[figure])).map(base => ({
    type: base.label,
    figure: figureText(row, base),
    amount: row[base.commission] ?? 0,
    ranking: row[base.ranking],
    differAmount: row[base.gap],
  }))
  const total = { type: '', figure: '', amount: row.commTotal ?? 0, ranking: row.ranking, differAmount: row.differAmount }
  return lines.length ? [total, ...lines] : []
}

export function detailUrl({ employeeId, employeeName }: CommissionSummary, { figure, ...line }: CardLine, date: DateSelection): string {
  const query = { employeeId, title: employeeName, ...line, range: date.range, rangeLabel: date.selectedDateRangeItem?.label, date: date.customDate.join() }
  const encoded = Object.entries(query).map(([name, value]) => [name, encodeURIComponent(value ?? '')])
  return `/pages/commission/info/info?${toPairParams(Object.fromEntries(encoded))}`
}
