import type { Tenant } from '../system/tenants'
import type { ChainCustomer } from '@/api/chainCustomer'
import type { Customer } from '@/api/customer'
import { effectiveBills, owedFor, SALE_SIDE } from '../bills/store'
import { rounded, sumOf } from '../kit/amounts'
import { customersOf } from '../master/customers'
import { advancesOf, openBalance } from './balances'
import { MARKET_EXPENSES } from './openItems'

const PURCHASE_SIDE = [18, 19]

/** What is still open on bills, by customer or supplier. */
function openByParty(tenant: Tenant, cats: number[], partyOf: 'customerId' | 'supplierId'): Map<string, number> {
  const sums = new Map<string, number>()
  for (const bill of effectiveBills(tenant, ...cats)) {
    const party = bill[partyOf] ?? ''
    sums.set(party, rounded((sums.get(party) ?? 0) + owedFor(bill)))
  }
  return sums
}

/** A customer's open bills, less the market expenses that he is to get and what he has paid in advance. */
export function customerDebts(tenant: Tenant): (customer: Customer) => number {
  const open = openByParty(tenant, SALE_SIDE, 'customerId')
  const advanceOf = advancesOf(tenant)
  return customer =>
    rounded((open.get(customer.id) ?? 0) - openBalance(tenant, customer.id, MARKET_EXPENSES) - advanceOf(customer).commonAdvanceReceiptsBalance)
}

export function chainDebts(tenant: Tenant): (chain: ChainCustomer) => number {
  const debtOf = customerDebts(tenant)
  return ({ id }) => rounded(sumOf(customersOf(tenant).rows.filter(({ chainCustomerId }) => chainCustomerId === id), debtOf))
}

export function supplierDebts(tenant: Tenant): (supplier: { id: string }) => number {
  const open = openByParty(tenant, PURCHASE_SIDE, 'supplierId')
  return ({ id }) => open.get(id) ?? 0
}
