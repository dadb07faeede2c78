import type { Context } from 'hono'
import type { Session } from '../system/session'
import type { StoredBill } from './store'
import { withOrder } from '../areas/orders/shipping'
import { advancesOf } from '../ledger/balances'
import { customersOf } from '../master/customers'
import { grantsOn } from './grants'
import { shownLine } from './lineView'
import { billsOf } from './store'

type Header = Omit<StoredBill, 'billDetail'>

/** The header of a bill, with what the caller may do with it on each screen. */
export function shownHeader<Shown extends Header>(c: Context<Session>, bill: Shown): Shown {
  const granted = grantsOn(c.var, bill)
  return {
    ...bill,
    tblActions: { tbList: granted, tbListRow: granted, tbView: granted, tbEdit: granted, tbAdd: granted },
  }
}

/** With the records of its goods and its customer's balances, as the pages of a bill need it. */
export function shownBill(c: Context<Session>, stored: StoredBill): StoredBill {
  const { tenant } = c.var
  const customer = customersOf(tenant).rows.find(({ id }) => id === stored.customerId)
  const bill = withOrder(stored, billsOf(tenant).rows.find(({ id }) => id === stored.saleBookingId))
  return {
    ...shownHeader(c, bill),
    ...customer && { overrunRule: customer.overrunRule, ...advancesOf(tenant)(customer, bill.id) },
    billDetail: bill.billDetail.map(line => shownLine(c, line, customer)),
  }
}
