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

/** What the opener wants of the settlement page. */
export interface Opened {
  /** The bill is to be saved or to take effect here. */
  submits: boolean
  prints: boolean
  /** The opener saves the payments itself, whatever the state of the bill. */
  handsBack: boolean
}

export interface SettlementSubmission extends Submission, Opened {
  settlement: Settlement
  /** The page stays with the bill as it is saved, and shows the customer the codes of its payments. */
  showCodes: (saved: Bill) => void
}

export type SettlementRoad = Road<SettlementSubmission>

export type SavePayments = (payment: Payment, actionKind: number, ignoreError: boolean) => Promise<Pick<Bill, 'billPayment'>>

export function sendPayments(save: SavePayments, { settlement, actionKind }: SettlementSubmission, ignoreError: boolean) {
  return save(omit(settlement, ['receivableAmount']), actionKind, ignoreError)
}

/** The toast stands over the next page: nobody has to wait for it. */
export function leaveSaved({ leave }: Submission, way: () => void, title = '保存成功'): void {
  toast(title)
  leave(way)
}

function goOn({ trade, bill, from, prints }: SettlementSubmission) {
  const detail = `${trade.names.pages.detail}?billId=${bill.id}`
  if (from === 'list')
    return goBack()
  if (from === 'add')
    return redirectTo(`${detail}&isAdd=true&showQrcode=${takesOnlinePayment()}`)
  redirectTo(detail)
  if (prints)
    printTrade(trade, bill)
}

/** A new bill, and one that was being edited, is saved whole. */
export const wholeBill: SettlementRoad = {
  fits: ({ submits, from }) => submits && (from === 'add' || from === 'edit'),
  send: sendWhole,
  after: sent => leaveSaved(sent, () => goOn(sent), sent.actionKind === ACTIONS.ACTIVE.code ? '生效成功' : '保存成功'),
}

/** A stored bill takes effect with its payments. */
export function paymentsAlone(save: SavePayments): SettlementRoad {
  return { ...wholeBill, fits: ({ submits }) => submits, send: (sent, ignoreError) => sendPayments(save, sent, ignoreError) }
}
