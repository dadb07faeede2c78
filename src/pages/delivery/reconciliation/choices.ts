import type { CustomerSettleChoice, DeliveryCustomer } from '@/api/delivery'
import { pick } from 'es-toolkit'
import { PAYMENT_TYPE } from '@/bills/kinds/selling/constants'
import { sumOf } from '@/bills/lines/sum'

const OF_THE_CUSTOMER = ['amount', 'billNums', 'customerId', 'customerName', 'specialAdvanceAmount', 'hasReturnOrder', 'index', 'billId'] as const

/** Puts a choice in the place of earlier ones: for the customer whose index it has or, without an index, for all. */
export function withChoice(customers: DeliveryCustomer[], choice: CustomerSettleChoice): DeliveryCustomer[] {
  return customers.map(customer => (choice.index ?? customer.index) === customer.index ? { ...choice, ...pick(customer, OF_THE_CUSTOMER) } : customer)
}

export const isSettled = ({ paymentType }: DeliveryCustomer) => paymentType !== undefined && paymentType !== null

export const amountOf = (customers: DeliveryCustomer[]) => sumOf(customers.map(({ amount }) => amount))

const WAYS = [[PAYMENT_TYPE.FUND_ACCOUNT, '资金账户'], [PAYMENT_TYPE.SALESMAN, '经手人代收'], [PAYMENT_TYPE.DEBT, '挂账']] as const

/** One sum for each way of paying that a customer uses. */
export function sumsByWay(customers: DeliveryCustomer[]) {
  return WAYS.flatMap(([type, text]) => {
    const paying = customers.filter(({ paymentType }) => paymentType === type)
    return paying.length ? { text, amount: amountOf(paying) } : []
  })
}
