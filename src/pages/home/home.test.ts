import { expect, it } from 'vitest'
import { shortMoney } from '@/components/public/charts/look'
import { splitAmount } from './figures'
import { greetingAt } from './greetings'
import { toTrend } from './trend'

it.each([
  ['05:59', undefined],
  ['06:00', '早安!'],
  ['09:29', '早安!'],
  ['09:30', '上午好!'],
  ['23:59', '晚上好!'],
])('greets at %s with %s', (time, title) => {
  expect(greetingAt(time)?.title).toBe(title)
})

it.each([
  [1234.5, ['1234', '50']],
  [-3.2, ['-3', '20']],
  [-0.5, ['-0', '50']],
  [1.005, ['1', '01']],
])('splits the amount %d', (amount, parts) => {
  expect(splitAmount(amount)).toEqual(parts)
})

it('labels days by month and day, and the periods of a year as they come', () => {
  const labels = (businessTime: string, kind: number) => toTrend([{ businessTime, saleAmount: 1, saleCount: 1 }], kind).labels
  expect(labels('2024-03-05', 55)).toEqual(['03-05'])
  expect(labels('2024-03', 58)).toEqual(['2024-03'])
})

it.each([[0, '0'], [9999, '9999'], [12500, '1.3万'], [-350000, '-35万']])('writes %d on the axis as %s', (amount, text) => {
  expect(shortMoney(amount)).toBe(text)
})
