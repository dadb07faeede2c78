import dayjs from 'dayjs'
import solarLunar from 'solarlunar'

export type Period = 'week' | 'month'

/** One cell of the calendar. */
export interface Day {
  /** As yyyy-MM-dd. */
  fullDate: string
  /** Local midnight. */
  time: Date
  /** False for the days of other months that fill up the weeks of a month. */
  show: boolean
  isToday: boolean
}

/** Writes a date by a pattern of yyyy, MM, dd, HH, mm and ss. */
export function formatDate(date: Date, pattern = 'yyyy-MM-dd'): string {
  return dayjs(date).format(pattern.replace(/y/g, 'Y').replace(/d/g, 'D'))
}

/** Reads a day text as local midnight. What is no day counts as today. */
export function parseDay(text: string): Date {
  const day = dayjs(text || undefined)
  return (day.isValid() ? day : dayjs()).startOf('day').toDate()
}

function mondayOf(day: dayjs.Dayjs): dayjs.Dayjs {
  return day.startOf('day').subtract((day.day() + 6) % 7, 'day')
}

/** The whole weeks, Monday first, that hold the date's week or month. */
export function generateDates(date: Date, period: Period, today = formatDate(new Date())): Day[] {
  const isWeek = period === 'week'
  const given = dayjs(date)
  const start = mondayOf(isWeek ? given : given.startOf('month'))
  const lastWeek = mondayOf(isWeek ? given : given.endOf('month'))

  return Array.from({ length: lastWeek.diff(start, 'day') + 7 }, (_, offset) => {
    const day = start.add(offset, 'day')
    const fullDate = formatDate(day.toDate())
    return {
      fullDate,
      time: day.toDate(),
      show: isWeek || day.isSame(given, 'month'),
      isToday: fullDate === today,
    }
  })
}

/** The same day some weeks on, or the 1st of the month some months on. */
export function movePeriod(date: Date, period: Period, steps: number): Date {
  const day = dayjs(date)
  return (period === 'week' ? day.add(steps, 'week') : day.startOf('month').add(steps, 'month')).toDate()
}

const FESTIVALS: Record<string, string> = {
  '1-1': '春节',
  '1-15': '元宵',
  '5-5': '端午',
  '7-7': '七夕',
  '8-15': '中秋',
  '9-9': '重阳',
  '12-8': '腊八',
}

/** What a wall calendar prints under a day: its festival, solar term, lunar month on the 1st, or lunar day. */
export function getLunarDate(fullDate: string): string {
  const [year, month, date] = fullDate.split('-').map(Number)
  const day = solarLunar.solar2lunar(year, month, date)
  // The tables end in 2100.
  if (day === -1)
    return ''
  // A leap month repeats the days of its month, but not the festivals.
  const festival = day.isLeap ? undefined : FESTIVALS[`${day.lMonth}-${day.lDay}`]
  return festival || day.term || (day.lDay === 1 ? day.monthCn : day.dayCn)
}
