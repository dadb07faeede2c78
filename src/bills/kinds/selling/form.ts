import type { Form } from '../../form/useForm'
import type { Trade } from '../../trade/types'
import type { SellingTrade } from './trade'
import type { Bill } from '@/api/bill'
import type { Customer, CustomerAddress } from '@/api/customer'
import { useForm } from '../../form/useForm'
import { headerChecks } from '../../form/usual'
import { isBlank } from '../../settlement/rules/amounts'
import { debtOf } from '../../settlement/rules/debt'
import { refreshStockQuietly } from '../../trade/stock'
import { inWarehouse } from '../../trade/warehouse'
import { PAYMENT_TYPE } from './constants'
import { contactAt } from './customers'

/** Fills the empty fields about the delivery with what was agreed with the customer. Method 0 isn't empty: it is a code like any other. */
export function fillAgreed(bill: Bill, customer: Customer): void {
  if (isBlank(bill.deliveryMethod)) {
    bill.deliveryMethod = customer.deliveryMethod ?? ''
    bill.deliveryMethodName = customer.deliveryMethodChs ?? ''
  }
  bill.expectedDeliveryDate ||= customer.expectedDeliveryDate ?? ''
  if (!bill.address) {
    const place: Partial<CustomerAddress> = (customer.address ? customer : customer.customerAddresss?.[0]) ?? {}
    Object.assign(bill, { address: place.address ?? '', ...contactAt(place, customer) })
  }
  else if (!bill.contacter && !bill.phone) {
    // An older order may name the address alone.
    Object.assign(bill, contactAt(customer.customerAddresss?.find(({ address }) => address === bill.address) ?? {}, customer))
  }
}

/** The last page of a new bill for a customer. All lines get the warehouse of its header, even if their order names another. */
export function useSellingForm(trade: SellingTrade, form: Form<Customer>) {
  const page = useForm(trade, { opened: fillAgreed, ...form })
  if (!page)
    return undefined
  const { bill } = page
  const { warehouseId } = bill
  if (!warehouseId) {
    page.change({ warehouseName: '' })
  }
  else if (bill.billDetail.some(line => line.warehouseId !== warehouseId)) {
    page.setLines(bill.billDetail.map(line => inWarehouse(line, warehouseId, trade.lines)))
    refreshStockQuietly(bill.billDetail, trade)
  }
  return page
}

/** What the last pages of a new sale and a new return have in common. */
export function paidForm(trade: Trade<Customer>): Pick<Form<Customer>, 'checks' | 'complete'> {
  return {
    checks: {
      deliveryMethod: ({ deliveryMethod }) => isBlank(deliveryMethod) ? '请选择送货方式' : '',
      ...headerChecks(trade, { handler: '业务员', due: '应收金额' }),
    },
    // What is due stays on the customer's account.
    complete: (bill, { accountingPeriodDays }) =>
      ({ ...bill, billPayment: [debtOf(trade.amounts(bill).due, { restCode: PAYMENT_TYPE.DEBT }, accountingPeriodDays)] }),
  }
}
