import { expect, it } from 'vitest'
import { optionOf, ordersBy, withUnsorted } from './orders'

const options = withUnsorted(ordersBy([{ column: 'code', text: '按编号' }]))

it('offers both directions of a column after the order of the list', () => {
  expect(options.map(({ name }) => name)).toEqual(['默认', '按编号升序', '按编号降序'])
})

it.each([
  [undefined, '默认'],
  [{ column: 'code', asc: false }, '按编号降序'],
  [{ column: 'name', asc: false }, undefined],
])('marks %j as %s', (order, name) => {
  expect(optionOf(order, options)?.name).toBe(name)
})
