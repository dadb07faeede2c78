import type { SettlementSpec } from '../../settlement/types'
import { paymentLinesOf } from '../../settlement/rules/form'
import { PAYMENT_TYPE } from '../selling/constants'

export const saleReturnSettlement: SettlementSpec = {
  word: '退货金额',
  bound: 'both',
  boundBlocks: true,
  tiles: [
    { text: '现金账户支出', icon: 'cash', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 0 },
    { text: '银行账户支出', icon: 'bank', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 1 },
    { text: '转预收款', icon: 'advance', code: PAYMENT_TYPE.ADVANCE_PAYMENT, opens: 'amount' },
  ],
  sections: [
    { is: 'fund', missing: '请选择账户', unique: true },
    { is: 'advance', code: PAYMENT_TYPE.ADVANCE_PAYMENT, title: '转预收款' },
  ],
  popup: { person: '业务员', keypad: true },
  offsetCompare: 'signed',
  restCode: PAYMENT_TYPE.DEBT,
  out: paymentLinesOf,
}
