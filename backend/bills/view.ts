import type { Context } from 'hono'
import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { StoredBill } from './billType'
import { advanceOf } from '../ledger/balances'
import { customersOf } from '../master/customers'
import { tblActionsOf } from './grants'
import { shownLine } from './lineView'
import { typeOf } from './registry'

/** A bill with the figures that are read anew whenever it is shown. */
export function asItStands(tenant: Tenant, bill: StoredBill): StoredBill {
  return typeOf(bill.billCatId).shown?.(bill, tenant) ?? bill
}

/** A bill `asItStands`, with what the caller may do with it on each screen. */
export function shownHeader(c: Context<Session>, stored: StoredBill): StoredBill {
  const bill = asItStands(c.var.tenant, stored)
  return { ...bill, tblActions: tblActionsOf(c.var, bill) }
}

/** With the records of its goods and its customer's balances, as the pages of a bill need it. */
export function shownBill(c: Context<Session>, stored: StoredBill): StoredBill {
  const { tenant } = c.var
  const { line: hasGoods, detail } = typeOf(stored.billCatId)
  const customer = customersOf(tenant).rows.find(({ id }) => id === stored.customerId)
  const header = shownHeader(c, stored)
  const bill = {
    ...header,
    ...customer && { overrunRule: customer.overrunRule, ...advanceOf(tenant, customer.id, stored.id) },
    // Turned round on purpose: the app must not rely on the order in which it sent them.
    billPayment: [...header.billPayment ?? []].reverse(),
    billDetail: hasGoods ? header.billDetail.map(line => shownLine(c, line, customer)) : header.billDetail,
  }
  return detail?.(bill, c) ?? bill
}
