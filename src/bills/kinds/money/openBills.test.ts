import { expect, it } from 'vitest'
import { amountObjection } from './openBills'

it.each([
  ['', 50, '请输入金额'],
  ['0', 50, '金额不能为0'],
  ['50', 50, ''],
  ['50.01', 50, '金额必须在0~50之间'],
  ['-1', 50, '金额必须在0~50之间'],
  ['-50', -50, ''],
  ['-50.01', -50, '金额必须在-50~0之间'],
  ['1', -50, '金额必须在-50~0之间'],
])('says of "%s" for a bill with %d open: "%s"', (typed, open, objection) => {
  expect(amountObjection(typed, open)).toBe(objection)
})
