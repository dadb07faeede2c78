import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { expect, it } from 'vitest'
import { sale } from '../sale/trade'
import { customerChange } from './customerChange'

const customer = { id: 'new', name: '阳光超市', accountingPeriodDays: 45, isOnlyOfferGoods: true } as Customer

it('leaves nothing to pay for a customer who loses the goods', async () => {
  const bill = { id: '1', eraseOddAmount: 0.5, billDetail: [{ id: 'a', saleAmount: 10.5 }] } as Bill
  expect(sale.amounts(await customerChange(sale).moveTo(bill, customer)).due).toBe(0)
})

it.each([
  ['all on the new customer\'s account', [{ paymentType: 0, paymentAmount: 68 }], [{ paymentType: 2, accountingPeriodDays: 45 }]],
  ['unpaid, if it had no payments', [], []],
])('leaves a bill %s', async (_, billPayment, expected) => {
  const bill = { id: '1', billDetail: [], billAssist: [], billPayment } as unknown as Bill
  expect((await customerChange(sale).moveTo(bill, customer)).billPayment).toMatchObject(expected)
})
