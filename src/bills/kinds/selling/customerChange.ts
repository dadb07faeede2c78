import type { PartyChange } from '../../edit/usePartyChange'
import type { Trade } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { omit } from 'es-toolkit'
import { debtOf } from '../../settlement/rules/debt'
import { CUSTOMER_PROMPT, headerOf } from './customers'
import { ON_ACCOUNT } from './debt'
import { repriceSold } from './reprice'

/** The new customer's salesman or, if he has none, the one on the bill. `headerOf` would name the user, who has only corrected the bill. */
function sellerOf({ handledBy, handledName, departmentId, departmentName }: Bill, { salesmanId, salesmanName, salesmanDeptId = '', salesmanDeptName = '' }: Customer): Partial<Bill> {
  return salesmanId
    ? { handledBy: salesmanId, handledName: salesmanName, departmentId: salesmanDeptId, departmentName: salesmanDeptName }
    : { handledBy, handledName, departmentId, departmentName }
}

/** Moves a saved bill to another customer: with his data in the header, his prices, and the whole amount on his account for his credit period. */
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
