import { RANGE } from '@/common/utils/dateRange'

export interface RangeOption {
  text: string
  value: string | number
}

/** The days that a report covers: the code of a range, with the first and the last day of a custom one. */
export interface Period {
  kind: string | number
  days?: string[]
}

export const isCustom = ({ kind }: Period) => String(kind) === RANGE.CUSTOM

/** The period as a report's condition takes it. Only a custom range has days, the others `none`: the server knows theirs. */
export function datesOf(period: Period, none?: '') {
  const [beginTime = none, endTime = none] = isCustom(period) ? period.days ?? [] : []
  return { dateRangeKind: period.kind, beginTime, endTime }
}
