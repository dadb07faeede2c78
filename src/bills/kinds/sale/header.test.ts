import type { Bill, Num } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleAmounts, saleSums, settledOnSale } from './header'

function bill(saleAmounts: Num[], more: Partial<Bill> = {}) {
  return { billDetail: saleAmounts.map((saleAmount, index) => ({ id: String(index), saleAmount })), ...more } as Bill
}

it.each<[string, Bill, ReturnType<typeof saleAmounts>]>([
  [
    'goods, returns, fees and an odd amount',
    bill([60.1, 39.9, -20], { billAssist: [{ assistType: 3, costAmount: '5' }], eraseOddAmount: 0.5 }),
    { goods: 100, returned: -20, fees: 5, total: 85, due: 84.5 },
  ],
  ['an odd amount of which only the sign is typed', bill([0.1, 0.2], { eraseOddAmount: '-' }), { goods: 0.3, returned: 0, fees: 0, total: 0.3, due: 0.3 }],
  [
    'fees, rounded after each addition',
    bill([], { billAssist: [1, 2, 3].map(() => ({ assistType: 3, costAmount: 10.005 })) }),
    { goods: 0, returned: 0, fees: 30.03, total: 30.03, due: 30.03 },
  ],
  ['only returns', bill([-12.35, '']), { goods: 0, returned: -12.35, fees: 0, total: -12.35, due: -12.35 }],
])('adds up %s', (_, sold, amounts) => {
  expect(saleAmounts(sold)).toEqual(amounts)
})

it.each<[string, Partial<Bill>, string, string, string]>([
  ['entered in the app', { dataSourceType: 25, busiType: '' }, '销售合计 退货合计 费用合计 抹零金额 应收合计', '', ''],
  ['a car sale', { dataSourceType: '26' }, '销售合计 退货合计 费用合计 抹零金额 应收合计', 'customer handledBy deliveryMethod', 'deliveryMethod'],
  ['an ordinary order', { saleBookingId: '7', busiType: 2 }, '销售合计 费用合计 抹零金额 应收合计', 'customer handledBy', 'customer handledBy'],
  ['an order of fixed goods', { saleBookingId: '7', busiType: '0' }, '销售合计 可发货金额', 'customer handledBy', 'customer handledBy'],
  ['goods for a display', { dataSourceType: 55 }, '销售合计', 'customer', 'customer'],
  ['a market agreement', { dataSourceType: '65' }, '销售合计', 'customer handledBy', 'customer handledBy'],
  ['a delivery', { deliveryBillId: '8', billPayState: 1 }, '销售合计 退货合计 费用合计 抹零金额 应收合计', 'customer delivery', 'customer delivery'],
])('leaves open what %s leaves open', (_, origin, sums, settledAtFirst, settledLater) => {
  const made = bill([], origin)
  expect(saleSums(made).map(({ label }) => label).join(' ')).toBe(sums)
  expect(settledOnSale(made, { page: 'add' }).join(' ')).toBe(settledAtFirst)
  expect(settledOnSale(made, { page: 'edit' }).join(' ')).toBe(settledLater)
})
