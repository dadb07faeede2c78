import type { Settling } from '../../settlement-page/useSettlementPage'
import type { SettlementSpec } from '../../settlement/types'
import type { BuyingTrade } from './trade'
import { quietly } from '@/common/utils/request'
import { paymentsAlone, usualRoads, wholeBill } from '../../settlement-page/roads'
import { paymentLinesOf } from '../../settlement/rules/form'
import { PAYMENT_TYPE } from './constants'

/** What the settlement forms of purchases and of their returns have in common. What isn't paid stays owed, and isn't sent as a payment line. */
export const PAYABLE = {
  word: '应付金额',
  bound: 'both',
  boundBlocks: true,
  popup: {},
  offsetCompare: 'absolute',
  restCode: PAYMENT_TYPE.DEBTS,
  out: paymentLinesOf,
} satisfies Partial<SettlementSpec>

export const FUND_ROWS = { is: 'fund', missing: '请选择账户', unique: true } as const

/** `rest` is this type's word for what isn't paid. */
export function settlingOf({ api, party }: BuyingTrade, form: SettlementSpec, rest: string): Settling {
  return {
    form,
    words: { rest, unpaid: due => `本次金额 ￥${due} 将全部挂账，是否继续？` },

    async opened(bill, giveUp) {
      const supplier = await quietly(() => party.load(party.of(bill).id)).catch(failure => console.warn('supplier', failure))
      if (!supplier)
        giveUp('获取供应商详情失败，请稍后重试')
    },

    roads: usualRoads(wholeBill, paymentsAlone(api.savePayment)),
  }
}
