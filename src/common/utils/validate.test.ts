import { expect, it } from 'vitest'
import { isMobile, isNarrower } from './validate'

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

const IN_USE = [{ id: false, name: '启用' }]

it.each([
  [{ customerIds: [], amount: { lowValue: '', highValue: '' }, isReturn: false }, {}, false],
  [{ orders: [{ column: 'billNo', asc: true }] }, { orders: [] }, false],
  [{ status: IN_USE }, { status: IN_USE }, false],
  [{ status: [] }, { status: IN_USE }, false],
  [{ status: IN_USE }, { status: [] }, true],
  [{ amount: { lowValue: 0, highValue: '' } }, { amount: { lowValue: '', highValue: '' } }, true],
  [{ chosen: { customerIds: [{ id: '1' }] } }, undefined, true],
])('%j is narrower than %j: %s', (filter, wider, expected) => {
  expect(isNarrower(filter, wider)).toBe(expected)
})
