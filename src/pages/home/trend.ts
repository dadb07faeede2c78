import type { SaleTrendPoint } from '@/api/common'

export interface Trend {
  labels: string[]
  amounts: number[]
  counts: number[]
}

/** Each range with its name on the tabs. */
export const RANGES = [
  { name: '近7天', kind: 51 },
  { name: '近30天', kind: 55 },
  { name: '近1年', kind: 58 },
]

const YEAR = 58

/** Days are labelled by month and day; the periods of a year as the server names them. */
export function toTrend(points: SaleTrendPoint[], kind: number): Trend {
  return {
    labels: points.map(({ businessTime }) => kind === YEAR ? businessTime : businessTime.split('-').slice(1, 3).join('-')),
    amounts: points.map(({ saleAmount }) => saleAmount),
    counts: points.map(({ saleCount }) => saleCount),
  }
}
