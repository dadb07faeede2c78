import type { BatchBill } from '@/api/receiptBatch'
import { expect, it } from 'vitest'
import { amountOf, refreshed, withAdded } from './batch'
import { getModalContent } from './settlement/request'

function bill(billId: string, writeoffAbleAmount: number, more: Partial<BatchBill> = {}): BatchBill {
  return { billId, billCatId: 5, writeoffAbleAmount, isPossibleRecepayment: true, ...more }
}

it('keeps what was entered for a bill that is added again', () => {
  expect(withAdded([bill('1', 50, { writeoffAmount: 20 })], [bill('1', 50), bill('2', 30, { writeoffAmount: 1 })]).map(amountOf)).toEqual([20, 30])
})

it('drops the bills that were paid meanwhile, and asks no more of the others than is left', () => {
  const before = [bill('part', 50, { writeoffAmount: 20, remarks: '先付一部分' }), bill('less', 50), bill('return', -50), bill('paid', 50), bill('gone', 50)]
  const now = [bill('part', 40), bill('less', 10), bill('return', -30), bill('paid', 0, { isPossibleRecepayment: false })]
  expect(refreshed(before, now).map(({ writeoffAmount, remarks }) => [writeoffAmount, remarks])).toEqual([[20, '先付一部分'], [10, undefined], [-30, undefined]])
})

it('shows the reasons of the server as text', () => {
  expect(getModalContent({ handleFlag: false, data: [{ handleMsg: '<img src=x>' }] })).not.toContain('<img')
})
