import type { HelpItem } from '../help'
import type { RangeOption } from '@/components/public/range-buttons/period'
import { helpItem } from '../help'

export const dateRangeKinds: RangeOption[] = [
  { text: '今日', value: '10' },
  { text: '昨日', value: '50' },
  { text: '本周', value: '45' },
  { text: '上周', value: '46' },
  { text: '本月', value: '20' },
  { text: '上月', value: '40' },
  { text: '自定义', value: '99' },
]

/** Labels by the field of their amount. */
export type Amounts = Record<string, string>

const INTO_ACCOUNTS: Amounts = { cashAmount: '现金', bankAmount: '银行', onlineAmount: '线上' }
const OTHER_WAYS: Amounts = { eraseOddAmount: '抹零', advanceReceiptsAmount: '使用预收款', offsetExpensesAmount: '抵市场费用', offsetOtherAmount: '其他抵账' }
const SALES: Amounts = { saleAmount: '销售金额', receivableBalance: '应收账款余额' }

/** The totals: the first of each line unfolds into its parts. */
export const sections: { sums: Amounts, parts: Amounts }[] = [
  { sums: { fundAccountAmount: '资金账户', employeeAmount: '业务员代收' }, parts: INTO_ACCOUNTS },
  { sums: { otherPaymentTotalAmount: '其他结算' }, parts: OTHER_WAYS },
  { sums: { paymentTotalAmount: '结算合计' }, parts: SALES },
]

export const rowDetailList: Amounts[] = [
  { cashAmount: '现金', onlineAmount: '线上', bankAmount: '银行', employeeAmount: '业务员收' },
  OTHER_WAYS,
  SALES,
]

const OF_THREE = '销售单、收款单、应收对账单中'

const HELP: Record<number, HelpItem> = {
  1: ['统计范围', '按业务日期统计已生效的销售单、销售退货单、收款单（收客户欠款）和应收对账单'],
  2: ['回款金额', '资金账户收款 + 业务员代收'],
  3: ['抹零', `${OF_THREE}抹零金额的合计`],
  4: ['使用预收款', `${OF_THREE}使用预收款的合计`],
  6: ['抵市场费用', `${OF_THREE}抵市场费用的合计`],
  7: ['其他抵账', '收款单、应收对账单中其他结算方式引起的应收变动'],
  8: ['销售金额', '期间内的销售金额 - 销售退货金额'],
  9: ['应收账款余额', '期末所有应收单据余额的合计'],
}

export const content = Object.entries(HELP).map(([number, item]) => helpItem(item, Number(number))).join('')
