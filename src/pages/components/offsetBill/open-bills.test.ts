import type { OffsetRow } from '@/api/offsetBill'
import { expect, it } from 'vitest'
import { allUsed, AMOUNT_FILTERS, balanceOf, isUsed, offsetOf, openBills, shortage, use } from './open-bills'

function row(recepayableId: string, offsetAbleAmount: number, offsetAmount?: number): OffsetRow {
  return { recepayableId, billId: `bill ${recepayableId}`, billNo: '', businessTime: '2024-05-01 09:30:00', lockAmount: 0, offsetAbleAmount, offsetAmount }
}

const amounts = (bills: ReturnType<typeof openBills>) => bills.map(({ offsetAmount }) => offsetAmount)

it('uses what the server and the earlier choice say', () => {
  const earlier = openBills([row('b', 50, 12.5), row('gone', 9, 9)])
  const bills = openBills([row('a', 100, 40), row('b', 50, 50), row('c', 0, 7), row('d', 10, 0)], earlier)
  expect(amounts(bills)).toEqual([40, 12.5, 7, ''])
  expect(openBills([row('a', 5), row('b', 0), row('c', 0, 7)]).map(({ disabled }) => disabled)).toEqual([false, true, false])
  expect(bills[0].businessTime).toBe('2024-05-01')

  const { amount, checkList } = offsetOf(bills)
  expect(amount).toBe(59.5)
  expect(checkList.map(({ billId }) => billId)).toEqual(['bill a', 'bill b', 'bill c'])
})

it('sums cents exactly, and takes a minus that is being typed for nothing', () => {
  const bills = openBills([row('a', 0.1, 0.1), row('b', 0.2, 0.2), row('c', -30.01)])
  bills[2].offsetAmount = '-'
  expect(offsetOf(bills)).toMatchObject({ amount: 0.3, checkList: [{ recepayableId: 'a' }, { recepayableId: 'b' }] })
  expect(balanceOf(bills)).toBe(-29.71)
})

it('lets go of a bill that others have used up since, and says so', () => {
  const bills = openBills([row('used up', 0), row('used', 20), row('turned', -5), row('open', 50)], ['used up', 'used', 'turned', 'open'].map(id => ({ ...row(id, 50, 50), disabled: false })))
  expect(bills.map(shortage)).toEqual(['余额已被其他单据用完，请取消选择', '可冲抵余额只剩20，请修改金额', '可冲抵余额只剩-5，请修改金额', ''])
  use(bills[0])
  use(bills[0])
  expect([isUsed(bills[0]), shortage(bills[0])]).toEqual([false, ''])
})

it('leaves a saved bill what it uses itself, where the balance lacks that', () => {
  const bills = openBills([row('all', 0, 50), row('most', -5, -45)], [row('all', 0, 50), row('most', 0, -45)])
  expect(bills.map(shortage)).toEqual(['', ''])
  use(bills[0])
  use(bills[0])
  expect(amounts(bills)).toEqual([50, -45])
})

it('uses all bills at once, but for those that are fixed', () => {
  const bills = openBills([row('a', 100), row('b', -20), row('c', 0)])
  expect(allUsed(bills)).toBe(false)
  use(bills[1])
  expect(allUsed(bills)).toBe('half')
  bills.forEach(bill => use(bill, true))
  expect(amounts(bills)).toEqual([100, -20, ''])
  expect(allUsed(bills)).toBe(true)
  bills.forEach(bill => use(bill, false))
  expect(amounts(bills)).toEqual(['', '', ''])
  expect(allUsed(openBills([row('a', 100, 5)], [], true))).toBe(false)
})

it.each([
  ['', ['a', 'b', 'c', 'd']],
  ['1', ['a', 'b', 'd']],
  ['2', ['a', 'c']],
  ['3', ['a']],
])('filters by amounts: %j', (id, passed) => {
  const bills = openBills([row('a', 5, 5), row('b', -5, -5), row('c', 5), row('d', 0, 3)])
  const { passes } = AMOUNT_FILTERS.find(filter => filter.id === id)!
  expect(bills.filter(passes).map(({ recepayableId }) => recepayableId)).toEqual(passed)
})
