import type { CardSpec } from '../../trade/card'
import { STATES } from '../../core/actions'
import { saleAmounts } from './amounts'
import { PAYMENT_TYPE } from './constants'
import { rulesOf } from './rules'
import { SALE_ONLINE } from './settlement'

export const soldCard: CardSpec = {
  isShown: (bill, place) => rulesOf(bill, place).showsSettlement,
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
  online: SALE_ONLINE,
  button: ({ bill, editable, strict, rights, setup }) =>
    !strict && !setup?.allowSettleSaleEffect && ((editable && rights.update) || (bill.billState === STATES.CHECKED.code && rights.update_settle)),
}
