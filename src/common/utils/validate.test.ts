import { expect, it } from 'vitest'
import { isMobile } from './validate'

it.each([
  ['13800000000', true],
  [13800000000, true],
  ['23800000000', false],
  ['1380000000', false],
  ['138000000001', false],
  ['+8613800000000', false],
  ['13800000000 ', false],
  ['13800000000\n', false],
  [undefined, false],
])('isMobile(%j) is %s', (value, expected) => {
  expect(isMobile(value)).toBe(expected)
})
