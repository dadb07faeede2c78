import type { Context } from 'hono'
import type { View } from '../../kit/records'
import type { Session } from '../../system/session'
import type { Customer } from '@/api/customer'
import { Hono } from 'hono'
import { advancesOf, openBalance } from '../../ledger/balances'
import { chainDebts, customerDebts, supplierDebts } from '../../ledger/debts'
import { chainCustomersOf, customersOf, withDistance } from '../../master/customers'
import { otherCompaniesOf, suppliersOf } from '../../master/suppliers'
import { asksForAll, recordRoutes } from '../../system/recordRoutes'

type Query = Record<string, unknown>

function customerView(c: Context<Session>, data: Query): View<Customer> {
  const debtOf = customerDebts(c.var.tenant)
  const advanceOf = advancesOf(c.var.tenant)
  const { isQueryWarehouse } = data
  return (customer) => {
    const { defaultWarehouseId, defaultWarehouseName, ...seen } = withDistance(customer, data)
    return { ...seen, ...advanceOf(customer), arrearsAmount: debtOf(customer), ...isQueryWarehouse ? { defaultWarehouseId, defaultWarehouseName } : {} }
  }
}

/** A salesman looks after his own customers, and those of nobody. */
function ownCustomers(c: Context<Session>, data: Query): View<Customer> {
  const { member } = c.var
  const view = customerView(c, data)
  if (member.role !== 'salesman' || asksForAll(c))
    return view
  return customer => [member.user.name, ''].includes(customer.salesmanName ?? '') ? view(customer) : undefined
}

/** The customers that could join a chain. */
function unchained(c: Context<Session>, data: Query): View<Customer> {
  const view = customerView(c, data)
  return customer => customer.isChainStore ? undefined : view(customer)
}

const OTHER_RECEIVABLES = 1

export const parties = new Hono<Session>()
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { list: '/customer/listPage' }, ownCustomers))
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { detail: '/customer/getone' }, customerView))
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { list: '/customer/commonListPage' }, unchained))
  .route('/', recordRoutes(c => chainCustomersOf(c.var.tenant), { list: '/customer/linkage/listPage' }, (c, data) => {
    const debtOf = chainDebts(c.var.tenant)
    return chain => ({ ...withDistance(chain, data), arrearsAmount: debtOf(chain) })
  }))
  .route('/', recordRoutes(c => suppliersOf(c.var.tenant), { list: '/supplier/listPage', detail: '/supplier/getone' }, (c) => {
    const debtOf = supplierDebts(c.var.tenant)
    return supplier => ({ ...supplier, arrearsAmount: debtOf(supplier) })
  }))
  .route('/', recordRoutes(c => otherCompaniesOf(c.var.tenant), { list: '/other/company/listPage' }, c =>
    company => ({ ...company, arrearsAmount: openBalance(c.var.tenant, company.id, OTHER_RECEIVABLES) })))
