import type { Bill, SaleOrder } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { expect, it } from 'vitest'
import { saleChoice } from './choice'
import { saleAgainst } from './orderIn'

const bill = { id: '1', remarks: '', eraseOddAmount: 0.5, billDetail: [{ id: '1' }], billAssist: [{ amount: 20 }] } as unknown as Bill

it.each([
  ['common', 2, [{ amount: 20 }]],
  // Nothing is left to pay on a sale against a prepaid order, and its fees aren't shown.
  ['fixed', 0, []],
  ['earmarked', 1, []],
])('a %s order takes the place of all that belonged to the goods before, and once it is there, nothing is taken back', (_, busiType, billAssist) => {
  const order = { id: '2', busiType, shippableAmount: 10 } as SaleOrder
  const sale = saleAgainst(order, bill)
  expect(sale).toMatchObject({ billDetail: [], eraseOddAmount: 0, billAssist })

  const entered = { ...sale, remarks: '送到后门', warehouseId: 'car', eraseOddAmount: 0.3 }
  expect(saleAgainst(order, entered)).toEqual(entered)
})

it('what an order was charged stays with its customer, like its goods', async () => {
  const sent = saleAgainst({ id: '2', busiType: 2, customerId: '2' } as SaleOrder, bill)
  expect(saleAgainst({ id: '4', busiType: 2, customerId: '3' } as SaleOrder, sent)).toMatchObject({ customerId: '3', billAssist: [] })
  expect(await saleChoice.moveTo(sent, { id: '3', name: '阳光超市' } as Customer, { id: 'car', name: '车仓' }))
    .toMatchObject({ customerId: '3', saleBookingId: '', billDetail: [], billAssist: [], eraseOddAmount: 0 })
})
