import type { Bill, Num } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleAmounts } from './amounts'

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
