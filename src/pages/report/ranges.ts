import type { RangeOption } from '@/components/public/range-buttons/period'

export const DASHBOARD_RANGES: RangeOption[] = [
  { text: '今日', value: 10 },
  { text: '本月', value: 20 },
  { text: '本年', value: 30 },
  { text: '本周', value: 45 },
  { text: '上周', value: 46 },
  { text: '上月', value: 40 },
  { text: '上年', value: 35 },
  { text: '昨日', value: 50 },
]

/** The periods of the ranking, the fees and the profit. */
export const dateRangeKinds: RangeOption[] = [
  { text: '今日', value: '10' },
  { text: '昨日', value: '50' },
  { text: '本月', value: '20' },
  { text: '上月', value: '40' },
  { text: '本年', value: '30' },
  { text: '上年', value: '35' },
  { text: '自定义', value: '99' },
]
