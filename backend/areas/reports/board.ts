import type { DateQuery } from '../../kit/dates'
import type { Tenant } from '../../system/tenants'
import type { Sale } from './sales'
import dayjs from 'dayjs'
import { CATS } from '../../../src/common/config/bills'
import { rounded } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { customersOf } from '../../master/customers'
import { between, slotsOf, worthOf } from './figures'
import { billCount, profitOf, salesOf } from './sales'

const saleCount = (sales: Sale[]) => billCount(sales.filter(({ bill }) => bill.billCatId === CATS.SALE.id))

function figuresIn(tenant: Tenant, range: DateQuery): Record<string, number> {
  const sales = salesOf(tenant, range)
  return {
    netSaleAmount: worthOf(sales),
    netSaleGrossProfitAmount: profitOf(sales),
    newlyAddedSaleCount: saleCount(sales),
    newlyAddedCustomerCount: customersOf(tenant).rows.filter(({ createTime = '' }) => isWithin(createTime, range)).length,
  }
}

/** Each figure for today or this month so far (`…After`), for yesterday or the same days of last month (`…Before`), and the change. */
export function saleBoard(tenant: Tenant, unit: 'day' | 'month') {
  const [now, before] = [dayjs(), dayjs().subtract(1, unit)].map(day => figuresIn(tenant, between(day.startOf(unit), day)))
  return Object.fromEntries(Object.keys(now).flatMap(name =>
    [[`${name}After`, now[name]], [`${name}Before`, before[name]], [name, rounded(now[name] - before[name])]]))
}

/** The last days or months, the oldest first. */
export function saleTrend(tenant: Tenant, count: number, unit: 'day' | 'month') {
  const range = between(dayjs().startOf(unit).subtract(count - 1, unit), dayjs())
  const sales = salesOf(tenant, range)
  return slotsOf(range, unit).map((businessTime) => {
    const ofSlot = sales.filter(({ time }) => time.startsWith(businessTime))
    return { businessTime, saleAmount: worthOf(ofSlot), saleCount: saleCount(ofSlot) }
  })
}
