import type { Context } from 'hono'
import type { View } from '../../kit/records'
import type { Session } from '../../system/session'
import type { ChainCustomer } from '@/api/chainCustomer'
import type { Customer } from '@/api/customer'
import type { Supplier } from '@/api/supplier'
import { Hono } from 'hono'
import { answer, bodyOf } from '../../kit/envelope'
import { advanceOf, balanceOf, balancesOf, chainDebtOf, debtOf } from '../../ledger/balances'
import { chainCustomersOf, customersOf, storesOf, withDistance } from '../../master/customers'
import { otherCompaniesOf, suppliersOf } from '../../master/suppliers'
import { dictText } from '../../system/dictionaries'
import { asksForAll, recordRoutes } from '../../system/recordRoutes'

type Query = Record<string, unknown>

function choiceNames(customer: Customer): Partial<Customer> {
  return {
    deliveryMethodChs: dictText('delivery_method', customer.deliveryMethod),
    priceOrderKindChs: dictText('price_order_kind', customer.priceOrderKind),
    settlementMethodChs: dictText('settlement_method', customer.settlementMethod),
    overrunRuleChs: dictText('customer_overrun_rule', customer.overrunRule),
    expectedDeliveryDateTypeName: dictText('expected_delivery_date_type', customer.expectedDeliveryDateType),
  }
}

function customerView(c: Context<Session>, data: Query): View<Customer> {
  const { tenant } = c.var
  const { isQueryWarehouse } = data
  return (customer) => {
    const { defaultWarehouseId, defaultWarehouseName, ...seen } = withDistance(customer, data)
    const balances = { ...advanceOf(tenant, customer.id), ...balancesOf(tenant, customer), arrearsAmount: debtOf(tenant, customer.id) }
    return { ...seen, ...choiceNames(customer), ...balances, ...isQueryWarehouse ? { defaultWarehouseId, defaultWarehouseName } : {} }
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

function chainView({ var: { tenant } }: Context<Session>, data: Query): View<ChainCustomer> {
  return chain => ({
    ...withDistance(chain, data),
    settlementMethodChs: dictText('settlement_method', chain.settlementMethod),
    chainStoreNo: storesOf(tenant, chain.id).length,
    arrearsAmount: chainDebtOf(tenant, chain.id),
  })
}

/** The call for one customer also takes the id of a chain. */
function chainAsCustomer(c: Context<Session>, chain: ChainCustomer) {
  const { tenant } = c.var
  return { ...chainView(c, {})(chain), ...advanceOf(tenant, chain.id), ...balancesOf(tenant, chain, ...storesOf(tenant, chain.id)) }
}

function supplierView({ var: { tenant } }: Context<Session>): View<Supplier> {
  return supplier => ({ ...supplier, arrearsAmount: balanceOf(tenant, 'payable', supplier.id) })
}

export const parties = new Hono<Session>()
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { list: '/customer/listPage' }, ownCustomers))
  .get('/customer/getone', (c, next) => {
    const chain = chainCustomersOf(c.var.tenant).rows.find(({ id }) => id === c.req.query('id'))
    return chain ? answer(c, chainAsCustomer(c, chain)) : next()
  })
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { detail: '/customer/getone' }, customerView))
  .route('/', recordRoutes(c => customersOf(c.var.tenant), { list: '/customer/commonListPage' }, unchained))
  .route('/', recordRoutes(c => chainCustomersOf(c.var.tenant), { list: '/customer/linkage/listPage', detail: '/customer/linkage/queryById' }, chainView))
  .route('/', recordRoutes(c => suppliersOf(c.var.tenant), { list: '/supplier/listPage' }, supplierView))
  .post('/supplier/getone', async (c) => {
    const { id } = await bodyOf<{ id: string }>(c)
    return answer(c, suppliersOf(c.var.tenant).find(id, supplierView(c)))
  })
  .route('/', recordRoutes(c => otherCompaniesOf(c.var.tenant), { list: '/other/company/listPage' }, c =>
    company => ({ ...company, arrearsAmount: balanceOf(c.var.tenant, 'otherReceivable', company.id) })))
