import dayjs from 'dayjs'

/** The app's weeks begin on Monday. */
function monday(day: dayjs.Dayjs): dayjs.Dayjs {
  return day.subtract((day.day() + 6) % 7, 'day')
}

/** First and last day by the code of a range. Any other code sets no limit. */
const ranges: Record<string, (today: dayjs.Dayjs) => [dayjs.Dayjs, dayjs.Dayjs]> = {
  10: today => [today, today],
  50: today => [today.subtract(1, 'day'), today.subtract(1, 'day')],
  45: today => [monday(today), monday(today).add(6, 'day')],
  46: today => [monday(today).subtract(7, 'day'), monday(today).subtract(1, 'day')],
  20: today => [today.startOf('month'), today.endOf('month')],
  40: today => [today.subtract(1, 'month').startOf('month'), today.subtract(1, 'month').endOf('month')],
  30: today => [today.startOf('year'), today.endOf('year')],
  35: today => [today.subtract(1, 'year').startOf('year'), today.subtract(1, 'year').endOf('year')],
  55: today => [today.subtract(29, 'day'), today],
  56: today => [today.subtract(90, 'day'), today],
  57: today => [today.subtract(180, 'day'), today],
  58: today => [today.subtract(365, 'day'), today],
}

const CUSTOM = '99'

export interface DateQuery {
  dateRangeKind?: unknown
  beginTime?: unknown
  endTime?: unknown
}

/** First and last day of the range that a list asks for; empty where it has no limit. */
export function daysOf({ dateRangeKind, beginTime, endTime }: DateQuery): [from: string, to: string] {
  const [from, to] = ranges[String(dateRangeKind)]?.(dayjs()).map(day => day.format('YYYY-MM-DD'))
    ?? (String(dateRangeKind) === CUSTOM ? [beginTime, endTime] : [])
  return [String(from ?? '').slice(0, 10), String(to ?? '').slice(0, 10)]
}

/** Tells whether a time lies in that range. Times and dates are texts that sort by themselves. */
export function within(query: DateQuery): (time: string) => boolean {
  const [from, to] = daysOf(query)
  return (time) => {
    const date = time.slice(0, 10)
    return (!from || date >= from) && (!to || date <= to)
  }
}

export const isWithin = (time: string, query: DateQuery) => within(query)(time)

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
