import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleSums, settledOnSale } from './header'

it.each<[string, Partial<Bill>, string, string, string]>([
  ['entered in the app', { dataSourceType: 25, busiType: '' }, '销售合计 退货合计 费用合计 抹零金额 应收合计', '', ''],
  ['a car sale', { dataSourceType: '26' }, '销售合计 退货合计 费用合计 抹零金额 应收合计', 'customer handledBy deliveryMethod', 'deliveryMethod'],
  ['an ordinary order', { saleBookingId: '7', busiType: 2 }, '销售合计 费用合计 抹零金额 应收合计', 'customer handledBy', 'customer handledBy'],
  ['an order of fixed goods', { saleBookingId: '7', busiType: '0' }, '销售合计 可发货金额', 'customer handledBy', 'customer handledBy'],
  ['goods for a display', { dataSourceType: 55 }, '销售合计', 'customer', 'customer'],
  ['a market agreement', { dataSourceType: '65' }, '销售合计', 'customer handledBy', 'customer handledBy'],
  ['a delivery', { deliveryBillId: '8', billPayState: 1 }, '销售合计 退货合计 费用合计 抹零金额 应收合计', 'customer delivery', 'customer delivery'],
])('leaves open what %s leaves open', (_, origin, sums, settledAtFirst, settledLater) => {
  const made = { billDetail: [], ...origin } as unknown as Bill
  expect(saleSums(made).map(({ label }) => label).join(' ')).toBe(sums)
  expect(settledOnSale(made, { page: 'add' }).join(' ')).toBe(settledAtFirst)
  expect(settledOnSale(made, { page: 'edit' }).join(' ')).toBe(settledLater)
})
