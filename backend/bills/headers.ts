import type { Tenant } from '../system/tenants'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { chainCustomersOf, customersOf } from '../master/customers'
import { kindsOf } from '../master/kinds'
import { employeesOf } from '../master/staff'
import { suppliersOf } from '../master/suppliers'
import { warehousesOf } from '../master/warehouses'
import { dictText } from '../system/dictionaries'

/** What a bill takes over from its customer. */
export function fromCustomer(customer: Customer): Partial<Bill> {
  return {
    customerId: customer.id,
    customerName: customer.name,
    isOffer: customer.isOffer,
    address: customer.address,
    contacter: customer.contacter,
    phone: customer.phone,
    handledBy: customer.salesmanId,
    handledName: customer.salesmanName,
    departmentId: customer.salesmanDeptId,
    departmentName: customer.salesmanDeptName,
  }
}

function nameIn(rows: { id: string, name: string }[], id?: string): string | undefined {
  return rows.find(row => row.id === id)?.name
}

/** The app sends ids; lists and details show names. */
export function withNames<B extends Partial<Bill>>(tenant: Tenant, bill: B): B {
  return {
    ...bill,
    customerName: nameIn([...customersOf(tenant).rows, ...chainCustomersOf(tenant).rows], bill.customerId),
    supplierName: nameIn(suppliersOf(tenant).rows, bill.supplierId),
    handledName: nameIn(employeesOf(tenant).rows, bill.handledBy),
    departmentName: nameIn(kindsOf(tenant).department, bill.departmentId),
    warehouseName: nameIn(warehousesOf(tenant).rows, bill.warehouseId),
    deliveryMethodName: dictText('delivery_method', bill.deliveryMethod),
  }
}
