import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { isBlank } from '../../settlement/rules/amounts'
import { withDebt } from '../../settlement/rules/debt'

/** `restCode` is the `paymentType` of the line for what the customer doesn't pay now: it stays on his account. */
export const ON_ACCOUNT = { restCode: 2 }

/** Whatever isn't paid of an edited bill stays on account; a bill without any payments is settled later. */
export async function withRestOnAccount(bill: Bill, due: number, customer: () => Promise<Customer | undefined>): Promise<Bill> {
  const lines = bill.billPayment ?? []
  if (!lines.length)
    return bill
  const stored = lines.find(({ paymentType }) => paymentType === ON_ACCOUNT.restCode)?.accountingPeriodDays
  const days = isBlank(stored) ? (await customer())?.accountingPeriodDays : stored
  return { ...bill, billPayment: withDebt(lines, due, ON_ACCOUNT, days) }
}
