import type { SettlementRoad } from '../../settlement-page/roads'
import type { Road, Submission } from '../../trade/roads'
import type { Bill } from '@/api/bill'
import { saveDeliveryPaymentSettle } from '@/api/delivery'
import { goBack, levelsTo, levelsToFirst } from '@/common/utils/navigation'
import { ACTIONS } from '../../core/actions'
import { leaveSaved } from '../../settlement-page/roads'

/** For bills that come out of a delivery. */
export const DELIVERY = { source: 45, lockScene: 74, page: 'pages/delivery/payBill/payBill', changed: 'updateDeliveryAllData' } as const

export function isOfDelivery({ originDataSource }: Pick<Bill, 'originDataSource'>): boolean {
  return Number(originDataSource) === DELIVERY.source
}

/** The delivery holds the bill, and lets only itself change it. */
function withLock(bill: Bill): Bill {
  return isOfDelivery(bill) ? { ...bill, lockId: bill.deliveryBillId, lockScene: DELIVERY.lockScene } : bill
}

function backToDelivery() {
  return goBack(levelsTo(DELIVERY.page) || levelsToFirst(), { animationType: 'none' })
}

/** A bill that a delivery brings forth is approved at once, and the driver is back at his delivery. */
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

/** The same road, but a bill of a delivery is sent with the delivery's lock, and the pages of the delivery are told. */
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

/** The payments of a bill that a delivery has handed over are saved with it, whatever its state. */
export const paidOnDelivery: SettlementRoad = {
  text: '保存结算',
  takes: () => ({ actionKind: ACTIONS.UPDATE_SETTLE.code }),
  async send({ bill: { deliveryId = '', deliveryDetailId = '' }, settlement: { eraseOddAmount, billPayment } }) {
    await saveDeliveryPaymentSettle({ billId: deliveryId, billDetailId: deliveryDetailId, scene: DELIVERY.source, eraseOddAmount, billPayment })
  },
  after: sent => leaveSaved(sent, goBack),
  tells: () => [DELIVERY.changed],
}
