import type { Place } from '../../trade/place'
import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleSums } from '../sale/sums'
import { rulesOf } from './rules'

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
  expect(saleSums(made, { page: 'add' }).map(({ label }) => label).join(' ')).toBe(sums)
  expect(rulesOf(made, { page: 'add' }).fixed.join(' ')).toBe(settledAtFirst)
  expect(rulesOf(made, { page: 'edit' }).fixed.join(' ')).toBe(settledLater)
})

it.each<[string, Partial<Bill>, string, string]>([
  ['a sale from the desk', { dataSourceType: 25 }, 'goods related', '销售合计 退货合计 费用合计 抹零金额 应收合计'],
  ['one whose goods have left with the car', { dataSourceType: 25, deliveryBillId: 'left' }, 'related refusals', '销售合计 退货合计 费用合计 抹零金额 应收合计'],
  ['one on a visit', { dataSourceType: 27 }, 'goods related', '销售合计 退货合计 应收合计'],
  ['one of an ordinary order', { dataSourceType: 31 }, 'goods copies', '销售合计 费用合计 抹零金额 应收合计'],
  ['one of an order of fixed goods', { dataSourceType: 28 }, 'copies', ''],
])('lets a driver do at the door what %s allows', (_, origin, allowed, sums) => {
  const place: Place = { page: 'door', isDelivered: origin.deliveryBillId === 'left' }
  const made = { billDetail: [], ...origin } as unknown as Bill
  const { takesGoods, takesRelated, copies, refuses } = rulesOf(made, place)
  expect(Object.entries({ goods: takesGoods, related: takesRelated, copies, refusals: refuses }).filter(([, may]) => may).map(([name]) => name).join(' ')).toBe(allowed)
  expect(saleSums(made, place).map(({ label }) => label).join(' ')).toBe(sums)
})
