import type { PaidOnline } from '../../settlement/cancelPayment'
import type { Balance, Offset, SettlementSpec } from '../../settlement/types'
import { getReceiptBalance } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { quietly } from '@/common/utils/request'
import { paymentLinesOf } from '../../settlement/rules/form'
import { PAYMENT_TYPE } from './constants'

const CUSTOMER = 1

const advance: Balance = {
  load: ({ billId, comegoId }) => quietly(() => getReceiptBalance(
    { billId, comegoId, comegoType: CUSTOMER, isQueryReceiptsBalance: true, isQueryPrepaidBalance: false },
  )),
  usable: 'commonAdvanceReceiptsAmount',
  compare: 'signed',
  short: '预收款可用余额不足',
}

/** How a sale is paid online. */
export const SALE_ONLINE: PaidOnline = { cat: CATS.SALE, cancelRight: 'bill:sale:save' }

const market: Offset = { code: PAYMENT_TYPE.MARKET_EXPENSES, title: '市场费用抵货款', kind: 4, party: CUSTOMER, cat: CATS.SALE.id }

export const soldSettlement: SettlementSpec & { restCode: number } = {
  word: '应收金额',
  bound: 'both',
  boundBlocks: true,
  tiles: [
    { text: '入现金账户', icon: 'cash', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 0 },
    { text: '入银行账户', icon: 'bank', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'account', kind: 1 },
    { text: '业务员代收', icon: 'salesman', code: PAYMENT_TYPE.SALESMAN, opens: 'amount' },
    { text: '使用预收款', icon: 'advance', code: PAYMENT_TYPE.ADVANCE_PAYMENT, opens: 'amount' },
    { text: '市场费用抵货款', icon: 'market', code: PAYMENT_TYPE.MARKET_EXPENSES, opens: 'offset', offset: market },
    { text: '在线收款', icon: 'online', code: PAYMENT_TYPE.FUND_ACCOUNT, opens: 'amount', online: true },
  ],
  sections: [
    { is: 'fund', missing: '请选择账户', unique: true, online: SALE_ONLINE },
    { is: 'advance', code: PAYMENT_TYPE.ADVANCE_PAYMENT, title: '使用预收款', balance: advance, minus: true },
    { is: 'person', code: PAYMENT_TYPE.SALESMAN, fields: ['employeeId', 'employeeName'] },
    { is: 'offset', offset: market },
  ],
  popup: { person: '业务员', keypad: true },
  offsetCompare: 'signed',
  restCode: PAYMENT_TYPE.DEBT,
  out: paymentLinesOf,
}
