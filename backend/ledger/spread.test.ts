import { expect, it } from 'vitest'
import { spread } from './spread'

const balances = [100, -30, 0, 50]

it.each([
  ['by date', 60, '1', [60, 0, 0, 0]],
  ['by date, over a negative balance', 110, '1', [100, -30, 0, 40]],
  ['negative balances first', 60, '2', [90, -30, 0, 0]],
  ['positive balances first', 120, '3', [100, 0, 0, 20]],
  ['more than there is', 500, '3', [100, 0, 0, 50]],
  ['a negative amount', -20, '2', [0, -20, 0, 0]],
])('spreads an amount %s', (_, amount, order, shares) => {
  const rows = balances.map((offsetAbleAmount, index) => ({
    offsetAbleAmount,
    recepayableId: String(index),
    billId: '',
    billNo: '',
    businessTime: '',
    lockAmount: 0,
  }))
  expect(spread(rows, amount, order).map(({ offsetAmount }) => offsetAmount)).toEqual(shares)
})
