import type { WriteoffRow } from '@/api/moneyModel'
import type { CustomerBalanceRow, OpenBillRow } from '@/api/reportModel'
import type { Order } from '@/common/utils/request'
import { sumOf } from '@/bills/lines/sum'
import { isMarketExpense } from '@/common/config/bills'
import { RANGE } from '@/common/utils/dateRange'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'

/** Whether all that is open of a bill is locked by other bills. */
export const isLocked = ({ ableAmount }: OpenBillRow) => Number(ableAmount ?? Number.NaN) === 0

export function openBillCondition(customerId: string | undefined, [beginTime = '', endTime = '']: string[]) {
  return {
    dateType: BUSINESS_DATE.value,
    dateRangeKind: RANGE.CUSTOM,
    beginTime,
    endTime,
    customerIds: [customerId],
    recepayableTypes: ['1', '2'],
    comegoType: '1',
    billSettleModes: ['0', '1'],
  }
}

export function sorted(bills: OpenBillRow[], { column, asc }: Order): OpenBillRow[] {
  const textOf = (bill: OpenBillRow) => String(bill[column as keyof OpenBillRow] ?? '')
  const compare = (a: string, b: string) => Number(a > b) - Number(a < b)
  return [...bills].sort((a, b) => compare(textOf(a), textOf(b)) * (asc ? 1 : -1))
}

export const unsettledOf = (bills: OpenBillRow[]) => sumOf(bills.map(({ unsettledAmount }) => unsettledAmount))

/** What can be collected: other bills may have locked a part. Market expenses are owed to the customer, and so are subtracted. */
export function dueOf(bills: OpenBillRow[]): number {
  return sumOf(bills.map(bill => Number(bill.ableAmount || 0) * (isMarketExpense(bill) ? -1 : 1)))
}

export function writeoffOf(bill: OpenBillRow, customer: Partial<CustomerBalanceRow>): WriteoffRow & { comegoTypeName: string } {
  const amount = Number(bill.ableAmount ?? 0)
  return {
    ...bill,
    businessTime: bill.billTime,
    ...!customer.isChainCustomers && { comegoId: customer.customerId, comegoName: customer.customerName },
    comegoType: 1,
    comegoTypeName: '客户',
    lockAmountCopy: bill.lockAmount,
    writeoffAbleAmount: amount,
    writeoffAbleAmountCopy: amount,
    writeoffAmount: amount,
    writeoffAmountCopy: amount,
    recepayableType: false,
  }
}
