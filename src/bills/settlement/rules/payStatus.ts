import type { PaymentLine } from '@/api/bill'

/** How far an online payment is. */
export const PAY_STATUS = { UNPAID: 0, PAYING: 1, PAID: 2 }

/** Whether the customer still has to pay this online. */
export function isAwaited({ acctAttr, payStatus }: PaymentLine): boolean {
  return Boolean(acctAttr) && payStatus !== PAY_STATUS.PAID
}
