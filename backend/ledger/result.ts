import type { KindName } from '../master/kinds'
import type { Tenant } from '../system/tenants'
import type { Posting } from './ledger'
import { kindNamed } from '../master/kinds'

type ItemName = KindName<'financeIncomeExpenditure'>

export const itemCode = (tenant: Tenant, name: ItemName) => kindNamed(tenant, 'financeIncomeExpenditure', name).code

/** Income on an item of the accounts, or below 0 a cost. The reports of fees and of the profit read these. */
export function onItem(tenant: Tenant, name: ItemName, amount: number): Posting {
  return { book: 'result', of: itemCode(tenant, name), amount }
}
