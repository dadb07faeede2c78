import type { Party } from '../../trade/types'
import type { Bill } from '@/api/bill'
import type { Customer, CustomerAddress } from '@/api/customer'
import { getOne } from '@/api/customer'
import { getUserInfo } from '@/common/utils/auth'

export const CUSTOMER_PROMPT = '更换客户，将会根据新客户的类型更新所选商品的价格和折扣信息或者清空所选商品，是否确定要更换客户？'

export const customers: Party<Customer> = {
  noun: '客户',
  history: 'sale',
  of: ({ customerId = '', customerName = '' }) => ({ id: customerId, name: customerName }),
  fields: ({ id, name }) => ({ customerId: id, customerName: name }),
  load: id => getOne({ id }),
}

/** Empties the fields about the delivery. The last page of a new bill then fills in what was agreed with the customer. */
export const NOT_AGREED = { address: '', contacter: '', phone: '', deliveryMethod: '', deliveryMethodName: '', expectedDeliveryDate: '' } satisfies Partial<Bill>

/** Contact and phone number for an address. An address often has none: then the customer's own are taken. */
export function contactAt(address: Partial<CustomerAddress>, customer?: Customer): Pick<Bill, 'contacter' | 'phone'> {
  return { contacter: address.contacter || customer?.contacter || '', phone: address.phone || customer?.phone || '' }
}

/** What the header of a bill takes over from its customer. If he has no salesman, the user is the handler. */
export function headerOf(customer: Customer): Partial<Bill> {
  const user = getUserInfo()?.user
  return {
    customerId: customer.id,
    customerName: customer.name,
    overrunRule: customer.overrunRule,
    address: customer.address ?? '',
    contacter: customer.contacter ?? '',
    phone: customer.phone ?? '',
    handledBy: customer.salesmanId || user?.employeeId,
    handledName: customer.salesmanName || user?.employeeName,
    departmentId: customer.salesmanDeptId || user?.departmentId,
    departmentName: customer.salesmanDeptName || user?.departmentName,
    commonAdvanceReceiptsBalance: customer.commonAdvanceReceiptsBalance ?? 0,
    commonAdvanceReceiptsLock: customer.commonAdvanceReceiptsLock ?? 0,
    commonAdvanceReceiptsAmount: customer.commonAdvanceReceiptsAmount ?? 0,
    isOffer: customer.isOffer ?? false,
    expectedDeliveryDate: customer.expectedDeliveryDate,
    deliveryMethod: customer.deliveryMethod,
    deliveryMethodName: customer.deliveryMethodChs,
  }
}
