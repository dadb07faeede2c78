import type { Settled } from '../settled'
import type { PaymentLine } from '@/api/bill'
import type { CustomerSettleChoice, DeliveryCustomer } from '@/api/delivery'
import { pick } from 'es-toolkit'
import { PAYMENT_TYPE } from '@/bills/kinds/selling/constants'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'

const OF_THE_CUSTOMER = ['amount', 'billNums', 'customerId', 'customerName', 'specialAdvanceAmount', 'hasReturnOrder', 'index', 'billId'] as const

/** A choice takes the place of the earlier one: for its own customer, or for all if it names none. */
export function withChoice(customers: DeliveryCustomer[], choice: CustomerSettleChoice): DeliveryCustomer[] {
  return customers.map(customer => (choice.index ?? customer.index) === customer.index ? { ...choice, ...pick(customer, OF_THE_CUSTOMER) } : customer)
}

export const isSettled = ({ paymentType }: DeliveryCustomer) => paymentType !== undefined && paymentType !== null

/** Of the bills of a customer: those that were paid before stay as they are, and the rest came in as was chosen. */
export function isPaidBy({ customerId, amount, paymentType, fundAccountId, employeeId }: DeliveryCustomer, settled: Settled[]): boolean {
  const isChosen = (line: PaymentLine) => fundAccountId ? line.fundAccountId === fundAccountId : line.employeeId === employeeId
  return !figure(amount) || settled.some(({ line, billPayment }) =>
    line.customerId === customerId && (paymentType === PAYMENT_TYPE.DEBT ? figure(line.chargeAmount) : billPayment.some(isChosen)))
}

export const amountOf = (customers: DeliveryCustomer[]) => sumOf(customers.map(({ amount }) => amount))

const WAYS = [[PAYMENT_TYPE.FUND_ACCOUNT, '资金账户'], [PAYMENT_TYPE.SALESMAN, '经手人代收'], [PAYMENT_TYPE.DEBT, '挂账']] as const

/** Only of the ways in which somebody pays. */
export function sumsByWay(customers: DeliveryCustomer[]) {
  return WAYS.flatMap(([type, text]) => {
    const paying = customers.filter(({ paymentType }) => paymentType === type)
    return paying.length ? { text, amount: amountOf(paying) } : []
  })
}
