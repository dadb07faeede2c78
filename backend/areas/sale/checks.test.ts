import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleOf } from '../../testing/sale'

it('takes goods out of the stock when the bill takes effect, and puts them back', async () => {
  const { save, act, stock } = await saleOf()
  const before = await stock()
  await save()
  expect(await stock()).toBe(before)
  await act('active')
  expect(await stock()).toBe(before - 48)
  await act('inactive')
  expect(await stock()).toBe(before)
})

it('warns of a low price, and saves when the user goes on', async () => {
  const { save } = await saleOf({ quantity: 1, line: { unitPrice: 10 } })
  expect(await save()).toMatchObject({ success: false, result: expect.arrayContaining([expect.objectContaining({ handleTitle: '低于底价', isBlockEx: false })]) })
  expect(await save({}, true)).toMatchObject({ success: true })
})

it('lets nobody sell what a strict tenant doesn\'t have', async () => {
  const { save } = await saleOf({ name: '周志强', tenant: '湘江食品配送', quantity: 5000 })
  const refusal = { success: false, result: [{ handleTitle: '库存不足', isBlockEx: true }] }
  expect(await save()).toMatchObject(refusal)
  expect(await save({}, true)).toMatchObject(refusal)
})

it.each<[string, (bill: Bill) => Partial<Bill>]>([
  ['an amount that isn\'t price × quantity', ({ billDetail: [line] }) => ({ billDetail: [{ ...line, unitAmount: Number(line.unitAmount) + 0.01, saleAmount: Number(line.unitAmount) + 0.01 }] })],
  ['a quantity that isn\'t the one shown', ({ billDetail: [line] }) => ({ billDetail: [{ ...line, quantity: 47 }] })],
  ['another sum than its lines have', ({ receivableAmount = 0 }) => ({ receivableAmount: receivableAmount + 1 })],
  ['payments that don\'t add up', ({ receivableAmount = 0 }) => ({ billPayment: [{ paymentType: 2, paymentAmount: receivableAmount - 1 }] })],
])('refuses %s', async (_, wrong) => {
  const { bill, save } = await saleOf()
  expect(await save(wrong(bill), true)).toMatchObject({ success: false, code: '5001' })
  expect(await save({}, true)).toMatchObject({ success: true })
})

it.each([[0.583, true], [0.584, true], [0.585, false]])('takes 7 of 12 as %d: %s', async (unitQuantity, success) => {
  const { bill, save } = await saleOf()
  const line = { ...bill.billDetail[0], unitConvert: 12, quantity: 7, unitQuantity, unitPriceIsForward: false }
  expect(await save({ billDetail: [line] }, true)).toMatchObject({ success })
})
