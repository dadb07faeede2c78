import { expect, it } from 'vitest'
import { choose } from './choice'

const [a, b, c] = [{ id: 1 }, { id: 2 }, { id: 3 }]

it.each([
  { case: 'adds in the order of the taps', chosen: [c, a], tapped: b, multiple: true, then: [c, a, b] },
  { case: 'takes out by id, not by record', chosen: [a, b, c], tapped: { id: 2 }, multiple: true, then: [a, c] },
  { case: 'tells "1" from 1', chosen: [a], tapped: { id: '1' }, multiple: true, then: [a, { id: '1' }] },
  { case: 'replaces a single choice', chosen: [a], tapped: b, multiple: false, then: [b] },
])('$case', ({ chosen, tapped, multiple, then }) => {
  expect(choose<{ id: number | string }>(chosen, tapped, multiple)).toEqual(then)
})
