import type { KindName } from '../master/kinds'
import type { Tenant } from '../system/tenants'
import type { Posting } from './ledger'
import { kindNamed } from '../master/kinds'

/** Income on an item of the accounts, or below 0 a cost. The reports of fees and of the profit read these. */
export function onItem(tenant: Tenant, name: KindName<'financeIncomeExpenditure'>, amount: number): Posting {
  return { book: 'result', of: kindNamed(tenant, 'financeIncomeExpenditure', name).code, amount }
}
