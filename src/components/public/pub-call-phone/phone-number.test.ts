import { expect, it } from 'vitest'
import { findNumber } from './phone-number'

it.each([
  ['电话：010-87654321（张经理）', true, '010-87654321'],
  ['3号仓 13912345678 / 0571-8765432', true, '13912345678'],
  ['0571-8765432 / 13912345678', true, '0571-8765432'],
  ['请拨87654321转张经理', false, '87654321'],
  ['0571-87654321', false, '0571-87654321'],
  ['（0571）8765 4321', false, '057187654321'],
  ['87654321-802', false, '87654321'],
  ['+86 138 0000 0001', false, '+8613800000001'],
  ['13800000001 123', false, '13800000001'],
  ['暂无', false, ''],
  ['暂无', true, ''],
])('finds in "%s" (strict: %s) the number %s', (text, strict, number) => {
  expect(findNumber(text, strict)).toBe(number)
})
