import type { Purpose } from '../trade/purpose'
import type { Road, Submission } from '../trade/roads'
import type { Settlement } from '../trade/types'
import type { Bill, Payment } from '@/api/bill'
import { omit } from 'es-toolkit'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { toast } from '@/common/utils/toast'
import { ACTIONS } from '../core/actions'
import { takesOnlinePayment } from '../settlement/online'
import { printTrade } from '../trade/print'
import { sendWhole } from '../trade/roads'

export interface SettlementSubmission extends Submission {
  purpose: Purpose
  settlement: Settlement
  /** Instead of leaving, the page takes over the saved bill, and shows the customer the codes of its payments. */
  showCodes: (saved: Bill) => void
}

export type SettlementRoad = Road<SettlementSubmission>

/** By purpose, the road that a settlement takes. Without one it goes back to the page that has asked. */
export type SettlementRoads = Record<Purpose, (sent: SettlementSubmission) => SettlementRoad | undefined>

export type SavePayments = (payment: Payment, actionKind: number, ignoreError: boolean) => Promise<Pick<Bill, 'billPayment'>>

export function sendPayments(save: SavePayments, { settlement, actionKind }: SettlementSubmission, ignoreError: boolean) {
  return save(omit(settlement, ['receivableAmount']), actionKind, ignoreError)
}

/** The toast stands over the next page: nobody has to wait for it. */
export function leaveSaved({ leave }: Submission, way: () => void, title = '保存成功'): void {
  toast(title)
  leave(way)
}

function goOn({ trade, bill, from, purpose }: SettlementSubmission) {
  const detail = `${trade.names.pages.detail}?billId=${bill.id}`
  if (from === 'list')
    return goBack()
  if (from === 'add')
    return redirectTo(`${detail}&isAdd=true&showQrcode=${takesOnlinePayment()}`)
  redirectTo(detail)
  if (purpose === 'printedBill')
    printTrade(trade, bill)
}

/** A new bill, and one that was being edited, is saved whole. */
export const wholeBill: SettlementRoad = {
  send: sendWhole,
  show: sent => sent.leave(() => goOn(sent)),
  after: sent => leaveSaved(sent, () => goOn(sent), sent.actionKind === ACTIONS.ACTIVE.code ? '生效成功' : '保存成功'),
}

/** For a saved bill: only its payments are sent, and it takes effect with them. */
export function paymentsAlone(save: SavePayments): SettlementRoad {
  return { ...wholeBill, send: (sent, ignoreError) => sendPayments(save, sent, ignoreError) }
}

/** Each purpose by the usual road. */
export function usualRoads(whole: SettlementRoad, payments: SettlementRoad): SettlementRoads {
  const byWhole = () => whole
  const byPayments = () => payments
  const back = () => undefined
  return { newBill: byWhole, editedBill: byWhole, printedBill: byWhole, storedBill: byPayments, listedBill: byPayments, payments: back, answer: back }
}
