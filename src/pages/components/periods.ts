import type { DateItem } from '@/components/public/pub-picker-type/selection'

const COMMON: DateItem[] = [
  { value: '10', label: '今日' },
  { value: '50', label: '昨日' },
  { value: '45', label: '本周' },
  { value: '46', label: '上周' },
  { value: '20', label: '本月' },
  { value: '40', label: '上月' },
]

export const LAST_30_DAYS: DateItem = { value: '55', label: '近30天' }
export const LAST_YEAR: DateItem = { value: '58', label: '近一年' }

export const UP_TO_30_DAYS = [...COMMON, LAST_30_DAYS]
export const UP_TO_A_YEAR = [...COMMON, LAST_YEAR]
