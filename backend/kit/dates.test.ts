import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isWithin } from './dates'

beforeEach(() => {
  // A Sunday, the last day of a month, after a month with fewer days.
  vi.useFakeTimers({ now: new Date(2024, 2, 31, 10), toFake: ['Date'] })
})

afterEach(() => {
  vi.useRealTimers()
})

it.each([
  ['今日', '10', '2024-03-31', '2024-03-31'],
  ['昨日', '50', '2024-03-30', '2024-03-30'],
  ['本周', '45', '2024-03-25', '2024-03-31'],
  ['上周', '46', '2024-03-18', '2024-03-24'],
  ['本月', 20, '2024-03-01', '2024-03-31'],
  ['上月', '40', '2024-02-01', '2024-02-29'],
  ['近30天', '55', '2024-03-02', '2024-03-31'],
  ['近一年', '58', '2023-04-01', '2024-03-31'],
  ['自定义', '99', '2024-01-15', '2024-02-03'],
])('%s reaches from its first to its last day', (_, dateRangeKind, first, last) => {
  const range = { dateRangeKind, beginTime: '2024-01-15', endTime: '2024-02-03' }
  const dayAfter = (date: string, days: number) => new Date(Date.parse(date) + days * 86_400_000).toISOString().slice(0, 10)
  const found = [dayAfter(first, -1), first, last, dayAfter(last, 1)].map(date => isWithin(`${date} 23:59:59`, range))
  expect(found).toEqual([false, true, true, false])
})

it.each([
  ['unlimited', '90', undefined],
  ['chosen by nobody', '', undefined],
  ['custom without dates', '99', ''],
])('a range that is %s lets all through', (_, dateRangeKind, endTime) => {
  expect(isWithin('1999-01-01 00:00:00', { dateRangeKind, beginTime: '', endTime })).toBe(true)
})
