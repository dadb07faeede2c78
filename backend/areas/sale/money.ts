import type { StoredBill } from '../../bills/billType'
import type { Place, Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { PaymentLine } from '@/api/bill'
import { EFFECTIVE } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { balanceOf, COMMON } from '../../ledger/balances'
import { totalOf } from '../../ledger/ledger'
import { itemCode, onItem } from '../../ledger/result'

export const INTO_ACCOUNT = 0
export const COLLECTED = 1
export const ON_ACCOUNT = 2
export const FROM_EXPENSES = 4
export const FROM_ADVANCE = 5

/** 1 where the customer pays (a sale), -1 where he is paid (a return). */
export type Direction = 1 | -1

/** Fixed and earmarked orders are paid before anything is shipped. */
const PAID_ORDERS = ['0', '1']

export const isPrepaid = ({ busiType }: StoredBill) => PAID_ORDERS.includes(String(busiType))

/** Where a payment goes; nothing for what stays on account. */
export function placeOf(customerId: string, { paymentType, fundAccountId = '', employeeId = '', marketExpensesId }: PaymentLine): Place | undefined {
  const places: Record<number, Place> = {
    [INTO_ACCOUNT]: { book: 'fund', of: fundAccountId },
    [COLLECTED]: { book: 'collected', of: employeeId },
    [FROM_EXPENSES]: { book: 'marketExpense', of: customerId, item: marketExpensesId },
    [FROM_ADVANCE]: { book: 'advance', of: customerId, item: COMMON },
  }
  return places[Number(paymentType)]
}

function paymentsOf(bill: StoredBill): { place: Place, amount: number }[] {
  const { customerId = '', billPayment = [], receivableAmount = 0, saleBookingId } = bill
  const payments = billPayment.flatMap((payment) => {
    const place = placeOf(customerId, payment)
    return place ? { place, amount: Number(payment.paymentAmount) } : []
  })
  const rest = rounded(receivableAmount - sumOf(payments, ({ amount }) => amount))
  return isPrepaid(bill) ? [...payments, { place: { book: 'advance', of: customerId, item: saleBookingId }, amount: rest }] : payments
}

/** What is due is made of the goods, the fees that the customer pays, and the odd amount that is let off. */
function earnings(tenant: Tenant, { billAssist = [], eraseOddAmount }: StoredBill, due: number, direction: Direction): Posting[] {
  const fees = billAssist.map(({ incomeExpenditureCode, costAmount }): Posting =>
    ({ book: 'result', of: incomeExpenditureCode || itemCode(tenant, '其他收入'), amount: rounded(costAmount) }))
  const beside = [...fees, onItem(tenant, '抹零', -rounded(eraseOddAmount) * direction)]
  return [{ book: 'result', of: 'sales', amount: rounded(due - totalOf(beside)) }, ...beside]
}

/** The bill becomes an open item of its customer, and each of its payments lowers that. */
export function customerPostings(tenant: Tenant, bill: StoredBill, direction: Direction): Posting[] {
  const openItem = { book: 'receivable', of: bill.customerId ?? '', item: bill.id } as const
  const due = (bill.receivableAmount ?? 0) * direction
  return [
    { ...openItem, amount: due },
    ...earnings(tenant, bill, due, direction),
    ...paymentsOf(bill).flatMap(({ place, amount }): Posting[] => {
      const usesUp = place.book === 'advance' || place.book === 'marketExpense'
      return [
        { ...openItem, amount: -amount * direction },
        { ...place, amount: (usesUp ? -amount : amount) * direction, holdsWhileOpen: usesUp && direction === 1 },
      ]
    }),
  ]
}

/** How far a bill is paid: by its own payments, and once it is effective by whatever else has written it off. */
export function withSettlement(bill: StoredBill, tenant: Tenant, direction: Direction): StoredBill {
  const { id, billState, customerId = '', receivableAmount = 0 } = bill
  const openAmount = billState === EFFECTIVE
    ? balanceOf(tenant, 'receivable', customerId, id) * direction || 0
    : rounded(receivableAmount - sumOf(paymentsOf(bill), ({ amount }) => amount))
  const openMode = openAmount === receivableAmount ? 0 : 1
  return { ...bill, openAmount, billSettleMode: openAmount === 0 ? 2 : openMode }
}
