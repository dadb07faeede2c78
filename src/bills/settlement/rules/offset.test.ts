import type { Offset } from '../types'
import { expect, it } from 'vitest'
import { offsetLines, usedBills } from './offset'

const bill = { recepayableId: 'entry', billId: 'open bill', billNo: 'FL1', offsetAmount: 4, recepayableType: true }

it.each<[string, Offset, object]>([
  ['a supplier', { code: 3, title: '', kind: 5, party: 2, cat: 18 }, { supplierRebateId: 'entry', billId: 'open bill' }],
  ['a customer', { code: 4, title: '', kind: 4, party: 1, cat: 5 }, { id: '', marketExpensesId: 'entry' }],
  ['a receipt', { code: 3, title: '', kind: 2, party: 2, cat: 34, idField: 'recepayableId' }, { recepayableId: 'entry', billId: 'open bill', recepayableType: true }],
])('the payments of %s name the open bill as the server knows it, also when they are chosen again', (_, offset, names) => {
  const lines = offsetLines([bill], offset)
  expect(lines).toEqual([{ paymentType: offset.code, paymentAmount: 4, offsetAmount: 4, billNo: 'FL1', ...names }])
  expect(offsetLines(usedBills(lines, offset), offset, lines)).toEqual(lines)
})
