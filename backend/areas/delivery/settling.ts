import type { Context } from 'hono'
import type { StoredBill } from '../../bills/billType'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Figures } from './figures'
import type { Money, Stop, Trip } from './trip'
import type { Num, PaymentLine } from '@/api/bill'
import type { CustomerSettleChoice } from '@/api/delivery'
import { checkBill } from '../../bills/checks'
import { paidBy, storedPayments } from '../../bills/payments'
import { book, workedOut } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { customersOf } from '../../master/customers'
import { fundAccountsOf } from '../../master/funds'
import { employeesOf } from '../../master/staff'
import { rightsOf } from '../../system/session'
import { COLLECTED, INTO_ACCOUNT, ON_ACCOUNT } from '../sale/money'
import { checkBalances } from '../sale/paymentChecks'
import { figuresOf, moneyAt, RETURN, withoutDebt } from './figures'
import { ON_THE_ROAD, tripOf } from './trip'

/** The delivery, for a caller who may settle its bills now. */
export function tripToSettle({ var: { tenant, member } }: Context<Session>, id?: string): Trip {
  const trip = tripOf(tenant, id)
  if (!rightsOf(member).includes('bill:delivery:save'))
    throw new Refusal('您没有对单缴款的权限')
  if (trip.billState !== ON_THE_ROAD)
    throw new Refusal(`【${trip.billNo}】不是已出车状态，不能对单缴款`)
  return trip
}

/** Payments as the bill itself counts them: those of a return are above 0 too. */
interface Paying {
  stop: Stop
  billPayment: PaymentLine[]
  eraseOddAmount?: Num
}

/** What had been paid on the bill before the driver settled it, also when he settles it once more. */
const moneyBefore = (figures: Figures): Money => figures.stop.before ?? (figures.stop.isSettled ? {} : moneyAt(figures))

/** Checks a payment, and answers with the step that stores it: a batch is stored whole or not at all. */
function prepared(tenant: Tenant, trip: Trip, { stop, billPayment, eraseOddAmount }: Paying): () => void {
  const { bill, amount } = figuresOf(tenant, trip, stop)
  const odd = rounded(eraseOddAmount)
  if (stop.isNotDelivered)
    throw new Refusal(`【${bill.billNo}】未送，不能结算`)
  if (stop.isOld) {
    const collected = { billPayment: withoutDebt(billPayment), eraseOddAmount: odd }
    if (rounded(paidBy(collected.billPayment) + odd) > amount)
      throw new Refusal('结算金额不能大于实结金额')
    checkBalances(tenant, { ...bill, id: trip.id, billPayment: collected.billPayment })
    return () => stop.collected = collected
  }
  const paid: StoredBill = workedOut(tenant, { ...bill, eraseOddAmount: odd, billPayment: storedPayments(tenant, bill, billPayment) })
  checkBill(tenant, paid, { ignoreError: false, onlyPayments: true })
  return () => book(tenant, paid)
}

/** The new payments replace the earlier ones that concern the delivery, so a payment that is sent twice counts once. */
export function pay(tenant: Tenant, trip: Trip, payings: Paying[], { isSettled = true, isByCustomer = false } = {}): void {
  const before = payings.map(({ stop }) => isSettled ? moneyBefore(figuresOf(tenant, trip, stop)) : undefined)
  payings.map(paying => prepared(tenant, trip, paying)).forEach(store => store())
  payings.forEach(({ stop }, index) => Object.assign(stop, { isSettled, isByCustomer, before: before[index], isPaidByCorrection: false }))
  book(tenant, trip)
}

type Way = Omit<CustomerSettleChoice, 'paymentTypeName'>

function paymentBy(tenant: Tenant, { bill, billType }: Figures, { paymentType, fundAccountId, employeeId }: Way, amount: number): PaymentLine[] {
  const fields: Record<number, () => Partial<PaymentLine>> = {
    [INTO_ACCOUNT]: () => ({ fundAccountId, fundAccountName: fundAccountsOf(tenant).find(fundAccountId).name }),
    [COLLECTED]: () => ({ employeeId, employeeName: employeesOf(tenant).find(employeeId).name }),
    [ON_ACCOUNT]: () => ({ accountingPeriodDays: customersOf(tenant).find(bill.customerId).accountingPeriodDays ?? 30 }),
  }
  if (!fields[paymentType])
    throw new Refusal('不支持该结算方式')
  return amount ? [{ paymentType, paymentAmount: billType === RETURN ? -amount : amount, ...fields[paymentType]() }] : []
}

/** Pays what is still owed on a bill in one way. What was paid or let off before stays, also when the driver chooses another way. */
export function theRest(tenant: Tenant, figures: Figures, way: Way): Paying {
  const { stop, billType, amount } = figures
  const { billPayment, eraseOddAmount } = moneyBefore(figures)
  const paid = withoutDebt(billPayment)
  const owed = rounded(amount - (paidBy(paid) + Number(eraseOddAmount || 0)) * (billType === RETURN ? -1 : 1))
  return { stop, billPayment: [...paid, ...paymentBy(tenant, figures, way, owed)], eraseOddAmount }
}
