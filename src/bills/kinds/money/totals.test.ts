import { expect, it } from 'vitest'
import { STATES } from '../../core/actions'
import { totalsByState } from './totals'

it('adds up the wanted states, tells the ways of effective bills alone, and counts the rest', () => {
  const bill = (billState: number, billStateName: string, amount: number) => ({ id: '', billState, billStateName, amount, cash: amount, bank: 0 })
  const bills = [bill(3, '已生效', 0.1), bill(10, '已作废', 9), bill(3, '已生效', 0.2), bill(0, '已保存', 5), bill(10, '已作废', 9)]
  expect(totalsByState(bills, { amount: 'amount', summed: [STATES.VALID, STATES.SAVED, STATES.IN_AUDIT], ways: [['现金', 'cash'], ['银行', 'bank']] })).toEqual({
    summed: [{ name: '已生效', count: 2, amount: 0.3, ways: [{ name: '现金', amount: 0.3 }] }, { name: '已保存', count: 1, amount: 5, ways: [] }],
    counted: [{ name: '已作废', count: 2 }],
  })
})
