import type { DateItem } from './selection'
import { describe, expect, it } from 'vitest'
import { complete, offerRanges, periodOf } from './selection'

const today: DateItem = { value: '10', label: '今天' }
const anyTime: DateItem = { value: '90', label: '全部时间' }

describe('offerRanges', () => {
  it.each([
    { ranges: [today], unlimited: true, custom: true, then: ['今天', '不限', '自定义'] },
    { ranges: [anyTime, today], unlimited: true, custom: true, then: ['全部时间', '今天', '自定义'] },
    { ranges: [anyTime, today], unlimited: false, custom: false, then: ['今天'] },
  ])('$then', ({ ranges, then, ...offers }) => {
    const given = [...ranges]
    expect(offerRanges(ranges, offers).map(({ label }) => label)).toEqual(then)
    expect(ranges).toEqual(given)
  })
})

describe('complete', () => {
  const kinds: DateItem[] = [{ value: '15', label: '业务日期' }]

  it('finds the items of codes, where the lists have them', () => {
    expect(complete({ type: '15', range: '20', customDate: [] }, kinds, [today])).toMatchObject({
      selectedDateTypeItem: kinds[0],
      selectedDateRangeItem: {},
    })
  })

  it('keeps dates of a custom period only', () => {
    const customDate = ['2024-03-01', '2024-03-05']
    expect(complete({ range: '99', customDate }, kinds, [today])).toMatchObject({
      customDate,
      selectedDateRangeItem: { value: '99', label: '自定义' },
    })
    expect(complete({ range: '10', customDate }, kinds, [today]).customDate).toEqual([])
  })
})

it.each([
  { taps: ['2024-03-09', '2024-02-27'], then: ['2024-02-27', '2024-03-09'] },
  { taps: ['2024-03-09', ''], then: ['2024-03-09', '2024-03-09'] },
])('makes a period of the taps $taps', ({ taps: [first, second], then }) => {
  expect(periodOf(first, second)).toEqual(then)
})
