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
  ['paid', [{ paymentType: 0, paymentAmount: 68 }]],
  ['unpaid', []],
])('leaves a bill that was %s on the new customer\'s account', async (_, billPayment) => {
  const bill = { id: '1', billDetail: [], billAssist: [], billPayment } as unknown as Bill
  expect((await customerChange(sale).moveTo(bill, customer)).billPayment).toMatchObject([{ paymentType: 2, accountingPeriodDays: 45 }])
})
