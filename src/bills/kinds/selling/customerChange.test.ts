import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { expect, it } from 'vitest'
import { sale } from '../sale/trade'
import { customerChange } from './customerChange'

const customer = { id: 'new', name: '阳光超市', accountingPeriodDays: 45, isOnlyOfferGoods: true } as Customer

it.each([
  ['all on the new customer\'s account', [{ paymentType: 0, paymentAmount: 68 }], [{ paymentType: 2, accountingPeriodDays: 45 }]],
  ['unpaid, if it had no payments', [], []],
])('leaves a bill %s', async (_, billPayment, expected) => {
  const bill = { id: '1', billDetail: [], billAssist: [], billPayment } as unknown as Bill
  expect((await customerChange(sale).moveTo(bill, customer)).billPayment).toMatchObject(expected)
})
