import type { PartyChange } from '../../edit/usePartyChange'
import type { Trade } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { omit } from 'es-toolkit'
import { debtOf } from '../../settlement/rules/debt'
import { CUSTOMER_PROMPT, headerOf } from './customers'
import { ON_ACCOUNT } from './debt'
import { repriceSold } from './reprice'

/** The new customer's salesman. If he has none, the one on the bill stays: the user who corrects it hasn't sold it. */
function sellerOf({ handledBy, handledName, departmentId, departmentName }: Bill, { salesmanId, salesmanName, salesmanDeptId = '', salesmanDeptName = '' }: Customer): Partial<Bill> {
  return salesmanId
    ? { handledBy: salesmanId, handledName: salesmanName, departmentId: salesmanDeptId, departmentName: salesmanDeptName }
    : { handledBy, handledName, departmentId, departmentName }
}

/** A saved bill goes to another customer: with his header, at his prices, and all of it on his account, as was agreed with him. */
export function customerChange(trade: Trade<Customer>, promptContent = CUSTOMER_PROMPT, reprice = repriceSold): PartyChange<Customer> {
  async function moveTo(bill: Bill, customer: Customer): Promise<Bill> {
    const destination = { billId: bill.id, partyId: customer.id, party: customer }
    const losesGoods = customer.isOnlyOfferGoods && trade.lines.quotation
    const moved: Bill = {
      ...bill,
      ...omit(headerOf(customer), ['expectedDeliveryDate', 'deliveryMethod', 'deliveryMethodName']),
      ...sellerOf(bill, customer),
      ...losesGoods ? { billDetail: [], eraseOddAmount: 0 } : { billDetail: await reprice(bill.billDetail, destination, trade) },
    }
    return { ...moved, billPayment: [debtOf(trade.amounts(moved).due, ON_ACCOUNT, customer.accountingPeriodDays)] }
  }

  return {
    selector: 'customer',
    params: {
      backLevel: 2,
      isPrompt: true,
      promptContent,
      defaultQueryParam: { status: false, needSalesManDept: true },
      destUrl: '',
    },
    moveTo,
  }
}
