import type { Area } from '../area'
import { dictionary } from '../../system/dictionaries'
import { accounts } from './accounts'
import { advance, paidInAdvance } from './advance'
import { batch } from './batch'
import { fee } from './fee'
import { offsets } from './offsets'
import { receipt, writtenOff } from './receipt'
import { moneyRoutes } from './routes'
import { moneySamples } from './samples/bills'

export const money: Area = {
  billTypes: [receipt, advance, fee],
  amendments: [writtenOff, paidInAdvance],
  samples: moneySamples,
  routes: [accounts, offsets, moneyRoutes, batch],
  dictionaries: [
    dictionary('fin_receipt_payment_payment_type', [[0, '资金账户'], [1, '经手人代收'], [2, '使用预收款'], [3, '抵应付账款'], [4, '使用预付款'], [5, '抵其他应付'], [6, '转保证金']]),
    dictionary('frp_payment_type', [[0, '资金账户'], [1, '抵其他应收'], [2, '挂其他应付']]),
  ],
  setup: { 湘江食品配送: { feeSettleMustActived: true } },
  users: [{
    phone: '13800000019',
    password: '123456',
    name: '冯雪',
    about: '业务员，收款单只能保存，不能生效',
    places: [{ tenant: '东桥食品批发', role: 'salesman', roleName: '订货员' }],
  }],
}
