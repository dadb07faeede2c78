import { expect, it } from 'vitest'
import { conversionText, unitsFrom, unitText } from './units'

it.each([
  ['瓶 盒6 箱24', 33, '1箱1盒3瓶'],
  ['瓶 盒6 箱24', -33, '-1箱-1盒-3瓶'],
  ['瓶 盒6 箱24', 0, '0瓶'],
  ['桶', 7, '7桶'],
  ['千克 箱10', 12.345, '1箱2.345千克'],
])('counts in %s: %d is %s', (units, quantity, text) => {
  expect(unitText(quantity, unitsFrom(units))).toBe(text)
})

it('says how units relate', () => {
  expect(conversionText(unitsFrom('瓶 盒6 箱24'))).toBe('1箱=4盒=24瓶')
})
