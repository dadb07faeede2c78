import type { CardSpec } from '../../trade/card'
import type { Place } from '../../trade/place'
import type { Bill } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { SETTLED_STATES, STATES } from '../../core/actions'
import { saleAmounts } from './amounts'
import { PAYMENT_TYPE } from './constants'
import { originOf } from './origin'

/** Some tenants settle a bill when it takes effect: before, there is nothing to see. */
export function showsSettlement(bill: Bill, { page }: Place): boolean {
  const { isSpecialFixedOrder, isExhibitIn } = originOf(bill)
  const isDue = !getBusiSetup()?.allowSettleSaleEffect || (page === 'detail' && SETTLED_STATES.includes(bill.billState))
  return isDue && !isSpecialFixedOrder && !isExhibitIn
}

export const soldCard: CardSpec = {
  isShown: showsSettlement,
  rest: { label: '挂账金额', due: bill => saleAmounts(bill).due },
  restCode: PAYMENT_TYPE.DEBT,
  names: {
    [PAYMENT_TYPE.FUND_ACCOUNT]: ['资', ({ fundAccountName }) => fundAccountName],
    [PAYMENT_TYPE.SALESMAN]: ['代', ({ employeeName }) => `${employeeName ?? ''}代收`],
    [PAYMENT_TYPE.MARKET_EXPENSES]: ['抵', '市场费用抵货款'],
    [PAYMENT_TYPE.ADVANCE_PAYMENT]: ['预', '使用预收款'],
  },
  otherTag: '挂',
  groups: [{ code: PAYMENT_TYPE.MARKET_EXPENSES, bills: ({ paymentDetail }) => paymentDetail?.rebates }],
  cancelRight: 'bill:sale:save',
  button: ({ bill, editable, strict, rights, setup }) =>
    !strict && !setup?.allowSettleSaleEffect && ((editable && rights.update) || (bill.billState === STATES.CHECKED.code && rights.update_settle)),
}
