import type { Tenant } from '../../../system/tenants'
import type { PaymentLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { inState } from '../../../bills/payments'
import { rounded, sumOf } from '../../../kit/amounts'
import { idOf } from '../../../kit/make'
import { openItems } from '../../../ledger/balances'
import { fundAccountNamed } from '../../../master/funds'
import { employeeNamed } from '../../../master/staff'

/** A way in which a sample bill is paid. Without an amount of its own it pays all that is left. */
export type Way = (left: number, tenant: Tenant, customer: Customer) => PaymentLine[]

function into(account: Parameters<typeof fundAccountNamed>[1], amount?: number): Way {
  return (left, tenant) => {
    const { id: fundAccountId, name: fundAccountName, acctAttr } = fundAccountNamed(tenant, account)
    return [{ paymentType: 0, paymentAmount: amount ?? left, fundAccountId, fundAccountName, acctAttr }]
  }
}

export const inCash = (amount?: number) => into('总部现金', amount)
export const byBank = (amount?: number) => into('基本户', amount)

export function online(payStatus: 0 | 1 | 2, amount?: number): Way {
  return (left, tenant, customer) => into('微信收款', amount)(left, tenant, customer).map(payment =>
    inState({ ...payment, payOrderId: payStatus ? idOf('payment order', customer.id) : undefined }, payStatus))
}

export function collected(amount?: number): Way {
  return (left, tenant) => {
    const { id: employeeId, name: employeeName } = employeeNamed(tenant, '李晓明')
    return [{ paymentType: 1, paymentAmount: amount ?? left, employeeId, employeeName }]
  }
}

export function fromAdvance(amount: number): Way {
  return () => [{ paymentType: 5, paymentAmount: amount }]
}

/** Uses up so many of the customer's market expenses; of the last one a part stays open. */
export function byExpenses(count: number): Way {
  return (_, tenant, { id }) => openItems(tenant, 'marketExpense', id)
    .filter(({ offsetAbleAmount }) => offsetAbleAmount > 0)
    .slice(0, count)
    .map(({ recepayableId, billNo, offsetAbleAmount }, index) => {
      const amount = index === count - 1 ? rounded(offsetAbleAmount / 2) : offsetAbleAmount
      return { paymentType: 4, paymentAmount: amount, offsetAmount: amount, marketExpensesId: recepayableId, billNo }
    })
}

/** The payments of a bill. What they leave open stays on account. */
export function paid(tenant: Tenant, customer: Customer, billId: string, due: number, ways: Way[]): PaymentLine[] {
  const payments: PaymentLine[] = []
  const left = () => rounded(due - sumOf(payments, ({ paymentAmount }) => paymentAmount))
  for (const way of ways)
    payments.push(...way(left(), tenant, customer))
  if (left())
    payments.push({ paymentType: 2, paymentAmount: left(), accountingPeriodDays: customer.accountingPeriodDays ?? 30 })
  return payments.map((payment, index) => ({ ...payment, id: idOf('payment', billId, index), billId }))
}
