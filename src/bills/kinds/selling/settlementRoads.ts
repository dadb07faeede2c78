import type { SavePayments, SettlementRoad } from '../../settlement-page/roads'
import type { Bill } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { goBack } from '@/common/utils/navigation'
import { giveAnswer } from '@/composables/useHandOver'
import { ACTIONS, STATES } from '../../core/actions'
import { leaveSaved, paymentsAlone, sendPayments, wholeBill } from '../../settlement-page/roads'
import { isAwaited } from '../../settlement/rules/payStatus'
import { intoDelivery, mindingDelivery, paidOnDelivery } from './delivery'

/** An approved bill stays as it is: only its payments are saved. */
function approvedBill(save: SavePayments): SettlementRoad {
  return {
    text: '保存结算',
    fits: ({ bill, submits, handsBack }) => bill.billState === STATES.CHECKED.code && !submits && !handsBack,
    takes: () => ({ actionKind: ACTIONS.UPDATE_SETTLE.code }),
    send: (sent, ignoreError) => sendPayments(save, sent, ignoreError),
    after(sent, { billPayment = sent.settlement.billPayment }) {
      giveAnswer(sent.trade.names.settlement, { ...sent.settlement, billPayment })
      leaveSaved(sent, goBack)
    },
  }
}

/** Where that road would make a bill effective that the customer still has to pay online, it only saves it, and he gets his codes. */
function payingFirst(road: SettlementRoad): SettlementRoad {
  return {
    fits(sent) {
      const { allowSettleSaleEffect, isOpenOnlinePayment } = getBusiSetup() ?? {}
      const isAwaiting = Boolean(allowSettleSaleEffect && isOpenOnlinePayment) && sent.settlement.billPayment.some(isAwaited)
      return isAwaiting && sent.from !== 'add' && road.fits(sent)
    },
    takes: sent => ({ ...road.takes?.(sent), actionKind: ACTIONS.UPDATE.code }),
    send: road.send,
    after: ({ bill, showCodes }, { billPayment = bill.billPayment }) => showCodes({ ...bill, billPayment }),
  }
}

/** All that can become of the settlement of a sale or a return. */
export function sellingRoads(savePayments: SavePayments, saveIntoDelivery: (bill: Bill, ignoreError: boolean) => Promise<unknown>): SettlementRoad[] {
  const approved = approvedBill(savePayments)
  const usual = [wholeBill, paymentsAlone(savePayments)].map(mindingDelivery)
  return [intoDelivery(saveIntoDelivery), paidOnDelivery(approved), approved, ...usual.map(payingFirst), ...usual]
}
