import dayjs from 'dayjs'

/** The periods that the back end works out itself, and a custom one. */
export const RANGE = {
  TODAY: '10',
  THIS_MONTH: '20',
  LAST_MONTH: '40',
  THIS_WEEK: '45',
  YESTERDAY: '50',
  LAST_30_DAYS: '55',
  LAST_90_DAYS: '56',
  LAST_180_DAYS: '57',
  LAST_365_DAYS: '58',
  UNLIMITED: '90',
  CUSTOM: '99',
}

/** The first and the last day of a range, for a page that doesn't offer the range and sends custom dates instead. */
export function getBeginEndTime(range: unknown): { start?: string, end?: string } {
  const today = dayjs()
  const lastMonth = today.subtract(1, 'month')
  const days = (first: dayjs.Dayjs, last = today) => ({ start: first.format('YYYY-MM-DD'), end: last.format('YYYY-MM-DD') })
  switch (range) {
    case RANGE.YESTERDAY: return days(today.subtract(1, 'day'), today.subtract(1, 'day'))
    case RANGE.THIS_MONTH: return days(today.startOf('month'), today.endOf('month'))
    case RANGE.LAST_MONTH: return days(lastMonth.startOf('month'), lastMonth.endOf('month'))
    case RANGE.LAST_90_DAYS: return days(today.subtract(90, 'day'))
    case RANGE.LAST_180_DAYS: return days(today.subtract(180, 'day'))
    case RANGE.LAST_365_DAYS: return days(today.subtract(365, 'day'))
    default: return {}
  }
}
