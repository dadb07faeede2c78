import type { Figure, Figures } from '@/api/reportModel'
import { calc } from '@/common/utils/calc'
import { PALETTE } from './look'

export interface Slice {
  name: string
  /** Missing where the report has none. */
  value?: number
  color: string
  /** Its share of all, as it is shown. */
  rate: string
}

const numberOf = (figure: Figure) => figure === undefined || figure === null ? undefined : Number(figure)

export function slicesOf(rows: Figures[], label: string, value: string): Slice[] {
  const total = rows.reduce((sum, row) => sum.plus(row[value] || 0), calc(0)).toNum()
  return rows.map((row, index) => ({
    name: String(row[label] ?? ''),
    value: numberOf(row[value]),
    color: PALETTE[index % PALETTE.length],
    rate: total ? `${calc(row[value] || 0).div(total).times(100).to2s()}%` : '-',
  }))
}

/** A pie has no room for what is missing or below 0. */
export function makesPie(slices: Slice[]): boolean {
  return slices.every(({ value = -1 }) => value >= 0) && slices.some(({ value }) => value)
}

/** The range of an axis: from 0, or from the lowest value if that is negative, to the highest. */
export function axisRange(values: number[]): { min: number, max: number } {
  return { min: Math.min(0, ...values), max: Math.max(0, ...values) || 10 }
}

/** In percent of the track. Whatever is above 0 can be seen. */
export function barWidth(value: number, total: number): number {
  return value > 0 ? Math.min(Math.max(value / total * 100, 0.1), 100) : 0
}

/** The value of a full bar, in a list whose first value is the largest. */
export function scaleOf(first: Figure = 100): number {
  return Math.ceil(Number(first))
}
