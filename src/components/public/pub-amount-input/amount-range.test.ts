import type { AmountRange, RangeEnd } from './amount-range'
import { expect, it } from 'vitest'
import { settledValue } from './amount-range'

it.each<[AmountRange, RangeEnd, number, number | string]>([
  [{ lowValue: '500', highValue: '300' }, 'highValue', 2, 500],
  [{ lowValue: '500', highValue: '300' }, 'lowValue', 2, 300],
  [{ lowValue: '9', highValue: '10' }, 'lowValue', 2, 9],
  [{ lowValue: '500', highValue: '' }, 'lowValue', 2, 500],
  [{ lowValue: '500', highValue: '' }, 'highValue', 2, ''],
  [{ lowValue: '0', highValue: '-1' }, 'highValue', 2, 0],
  [{ lowValue: '12.346', highValue: '' }, 'lowValue', 2, 12.35],
  [{ lowValue: '', highValue: '3.6' }, 'highValue', 0, 4],
  [{ lowValue: '007', highValue: '' }, 'lowValue', 2, 7],
])('%j, leaving %s with %i decimals, gives %j', (range, left, decimals, value) => {
  expect(settledValue(range, left, decimals)).toBe(value)
})
