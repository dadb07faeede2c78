import { describe, expect, it } from 'vitest'
import { formatDate, generateDates, getLunarDate, movePeriod, parseDay } from './dates'

function shown(date: string, period: 'week' | 'month', today?: string) {
  return generateDates(parseDay(date), period, today).filter(day => day.show).map(day => day.fullDate)
}

describe('the days of a period', () => {
  it.each([
    ['a Monday', '2024-12-30'],
    ['a Wednesday in the next year', '2025-01-01'],
    ['a Sunday', '2025-01-05'],
  ])('the week of %s runs from Monday to Sunday', (_, date) => {
    const week = shown(date, 'week')
    expect(week).toHaveLength(7)
    expect([week[0], week[6]]).toEqual(['2024-12-30', '2025-01-05'])
  })

  it.each([
    ['2021-02-10', 4, '2021-02-01'], // begins on a Monday, ends on a Sunday
    ['2024-02-29', 5, '2024-01-29'],
    ['2025-06-30', 6, '2025-05-26'], // begins on a Sunday, ends on a Monday
  ])('the month of %s takes %i weeks', (date, weeks, first) => {
    const days = generateDates(parseDay(date), 'month')
    expect(days).toHaveLength(weeks * 7)
    expect(days[0].fullDate).toBe(first)
    expect(days.every(day => day.show === day.fullDate.startsWith(date.slice(0, 7)))).toBe(true)
  })

  it('knows today, and gives every day its local midnight', () => {
    const days = generateDates(parseDay('2025-03-12'), 'month', '2025-03-14')
    expect(days.filter(day => day.isToday).map(day => day.fullDate)).toEqual(['2025-03-14'])
    expect(days.every(({ time, fullDate }) => time.getHours() === 0 && formatDate(time) === fullDate)).toBe(true)
  })
})

it.each([
  ['2025-01-31', 'month', 1, '2025-02-01'],
  ['2025-01-31', 'month', -1, '2024-12-01'],
  ['2025-01-31', 'week', 1, '2025-02-07'],
] as const)('from %s one %s by %i is %s', (date, period, steps, expected) => {
  expect(formatDate(movePeriod(parseDay(date), period, steps))).toBe(expected)
})

it.each([
  ['2025-01-29', '春节'],
  ['2025-04-04', '清明'],
  ['2025-07-25', '闰六月'],
  ['2025-08-09', '十六'],
  ['2025-10-06', '中秋'],
  ['2150-01-01', ''],
])('under %s stands "%s"', (date, text) => {
  expect(getLunarDate(date)).toBe(text)
})

it('writes a date by a pattern', () => {
  expect(formatDate(new Date(2025, 2, 5, 9, 7), 'yyyy年MM月dd日 HH:mm')).toBe('2025年03月05日 09:07')
})
