import type { Tenant } from '../../system/tenants'
import dayjs from 'dayjs'
import { between } from '../../kit/make'

/** One day, or a sum of days. Money in 分, so that sums stay whole numbers. */
interface Sales {
  amount: number
  profit: number
  bills: number
  customers: number
}

/** Shops order on Monday and Thursday, stock up before the weekend, and rest on Sunday. */
const weekdays = [0.25, 1.3, 0.9, 0.95, 1.25, 1.4, 0.8]

function salesOn({ name }: Tenant, day: dayjs.Dayjs): Sales {
  const date = day.format('YYYY-MM-DD')
  const isMonthEnd = day.date() > 25
  const bills = Math.round(between(26, 38, name, 'bills', date) * weekdays[day.day()] * (isMonthEnd ? 1.2 : 1))
  const amount = bills * between(38_000, 64_000, name, 'bill', date)
  return {
    bills,
    amount,
    profit: Math.round(amount * between(90, 165, name, 'margin', date) / 1000),
    customers: between(0, 3, name, 'customers', date),
  }
}

/** Both days included. */
function salesBetween(tenant: Tenant, from: dayjs.Dayjs, to: dayjs.Dayjs): Sales {
  const sum: Sales = { amount: 0, profit: 0, bills: 0, customers: 0 }
  for (let day = from; !day.isAfter(to, 'day'); day = day.add(1, 'day')) {
    const sales = salesOn(tenant, day)
    sum.amount += sales.amount
    sum.profit += sales.profit
    sum.bills += sales.bills
    sum.customers += sales.customers
  }
  return sum
}

const yuan = (fen: number) => fen / 100

/** A figure as the board shows it: now, before, and the change. */
function compared(name: string, now: number, before: number, shown = (value: number) => value) {
  return { [`${name}After`]: shown(now), [`${name}Before`]: shown(before), [name]: shown(now - before) }
}

/** The running day or month so far, against the same days of the one before. */
export function saleBoard(tenant: Tenant, unit: 'day' | 'month') {
  const today = dayjs()
  const now = salesBetween(tenant, today.startOf(unit), today)
  const before = salesBetween(tenant, today.subtract(1, unit).startOf(unit), today.subtract(1, unit))
  return {
    ...compared('netSaleAmount', now.amount, before.amount, yuan),
    ...compared('netSaleGrossProfitAmount', now.profit, before.profit, yuan),
    ...compared('newlyAddedSaleCount', now.bills, before.bills),
    ...compared('newlyAddedCustomerCount', now.customers, before.customers),
  }
}

/** The last days or months, the oldest first. */
export function saleTrend(tenant: Tenant, count: number, unit: 'day' | 'month') {
  const today = dayjs()
  return Array.from({ length: count }, (_, index) => {
    const start = today.startOf(unit).subtract(count - 1 - index, unit)
    const end = start.endOf(unit)
    const { amount, bills } = salesBetween(tenant, start, end.isAfter(today) ? today : end)
    return {
      businessTime: start.format(unit === 'day' ? 'YYYY-MM-DD' : 'YYYY-MM'),
      saleAmount: yuan(amount),
      saleCount: bills,
    }
  })
}
