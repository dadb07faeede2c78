import type { CardSpec } from '../../../trade/card'
import type { Bill } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { SETTLED_STATES, STATES } from '../../../core/actions'
import { boughtAmounts } from '../amounts'
import { PAYMENT_TYPE } from '../constants'

/** Some tenants settle a bill when it takes effect: before, there is nothing to see. */
export function isSettledByNow({ billState }: Bill): boolean {
  return !getBusiSetup()?.allowSettleSaleEffect || SETTLED_STATES.includes(billState)
}

/** What the cards of purchases and of their returns have in common. `rest` is the type's word for what isn't paid. */
export function payableCard(rest: string) {
  return {
    rest: { label: rest, due: bill => boughtAmounts(bill).due },
    restCode: PAYMENT_TYPE.DEBTS,
    names: { [PAYMENT_TYPE.FUND_ACCOUNT]: ['资', ({ fundAccountName }) => fundAccountName] },
    otherTag: '挂',
    groups: [],
    button: ({ bill, editable, strict, rights, setup }) => Boolean(setup?.allowSettlePurchase)
      && !strict
      && (editable || bill.billState === STATES.CHECKED.code)
      && (rights.update_settle || rights.update),
  } satisfies CardSpec
}
