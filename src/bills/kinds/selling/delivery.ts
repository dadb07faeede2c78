import type { SettlementRoad } from '../../settlement-page/roads'
import type { Road, Submission } from '../../trade/roads'
import type { Bill } from '@/api/bill'
import { saveDeliveryPaymentSettle } from '@/api/delivery'
import { goBack, levelsTo, passOver } from '@/common/utils/navigation'
import { ACTIONS } from '../../core/actions'
import { leaveSaved } from '../../settlement-page/roads'

/** Codes, page and news for bills that are made or paid on a delivery. */
export const DELIVERY = { source: 45, lockScene: 74, page: 'pages/delivery/payBill/payBill', changed: 'updateDeliveryAllData' } as const

export function isOfDelivery({ originDataSource }: Pick<Bill, 'originDataSource'>): boolean {
  return Number(originDataSource) === DELIVERY.source
}

/** Adds the lock of the bill's delivery. Without it, the server refuses to change a bill that is out for delivery. */
function withLock(bill: Bill): Bill {
  return isOfDelivery(bill) ? { ...bill, lockId: bill.deliveryBillId, lockScene: DELIVERY.lockScene } : bill
}

function backToDelivery() {
  const pages = getCurrentPages()
  // Loaded anew on the way, a browser only has pages of the saved bill, which would send it again: the way back leads past them all, to the home tab.
  const levels = levelsTo(DELIVERY.page) || pages.length
  passOver(pages.at(-1), levels)
  return goBack(levels, { animationType: 'none' })
}

/** For a new bill that is made on a delivery: saving also approves it, and leads the driver back to his delivery. */
export function intoDelivery(save: (bill: Bill, ignoreError: boolean) => Promise<unknown>): Road {
  return {
    takes: ({ bill }) => ({ bill: withLock(bill), actionKind: ACTIONS.APPROVAL.code }),
    async send({ trade, bill }, ignoreError) {
      await save(trade.body(bill), ignoreError)
    },
    after: sent => leaveSaved(sent, backToDelivery),
    show: ({ leave }) => leave(backToDelivery),
    tells: () => [DELIVERY.changed],
  }
}

/** The given road, but a bill of a delivery is sent with the delivery's lock, and the pages of the delivery are told. */
export function mindingDelivery<Sent extends Submission>(road: Road<Sent>): Road<Sent> {
  return {
    ...road,
    takes(sent) {
      const taken = { ...sent, ...road.takes?.(sent) }
      return { ...taken, bill: withLock(taken.bill) }
    },
    tells: sent => [...road.tells?.(sent) ?? [], ...isOfDelivery(sent.bill) ? [DELIVERY.changed] : []],
  }
}

/** For a bill that is paid from its delivery: the payments are saved with the delivery, whatever the state of the bill. */
export const paidOnDelivery: SettlementRoad = {
  text: '保存结算',
  takes: () => ({ actionKind: ACTIONS.UPDATE_SETTLE.code }),
  async send({ bill: { deliveryId = '', deliveryDetailId = '' }, settlement: { eraseOddAmount, billPayment } }) {
    await saveDeliveryPaymentSettle({ billId: deliveryId, billDetailId: deliveryDetailId, scene: DELIVERY.source, eraseOddAmount, billPayment })
  },
  after: sent => leaveSaved(sent, goBack),
  tells: () => [DELIVERY.changed],
}
