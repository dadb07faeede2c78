import type { Form } from '../../form/useForm'
import type { Trade } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { headerChecks } from '../../form/usual'
import { isBlank } from '../../settlement/rules/amounts'
import { debtOf } from '../../settlement/rules/debt'
import { PAYMENT_TYPE } from './constants'

/** What was agreed with the customer stands for all that is still empty. Code 0 is a method of delivery too. */
export function fillAgreed(bill: Bill, customer: Customer): void {
  if (isBlank(bill.deliveryMethod)) {
    bill.deliveryMethod = customer.deliveryMethod ?? ''
    bill.deliveryMethodName = customer.deliveryMethodChs ?? ''
  }
  bill.expectedDeliveryDate ||= customer.expectedDeliveryDate ?? ''
  if (!bill.address) {
    const { address = '', contacter = '', phone = '' } = (customer.address ? customer : customer.customerAddresss?.[0]) ?? {}
    Object.assign(bill, { address, contacter, phone })
  }
}

/** What the last pages of new bills for customers have in common. */
export function sellingForm(trade: Trade<Customer>): Pick<Form<Customer>, 'opened' | 'checks' | 'complete'> {
  return {
    opened: fillAgreed,
    checks: {
      deliveryMethod: ({ deliveryMethod }) => isBlank(deliveryMethod) ? '请选择送货方式' : '',
      ...headerChecks(trade, { handler: '业务员', due: '应收金额' }),
    },
    // What is due stays on the customer's account.
    complete: (bill, { accountingPeriodDays }) =>
      ({ ...bill, billPayment: [debtOf(trade.amounts(bill).due, { restCode: PAYMENT_TYPE.DEBT }, accountingPeriodDays)] }),
  }
}
