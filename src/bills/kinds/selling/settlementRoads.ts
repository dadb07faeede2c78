import type { SavePayments, SettlementRoad, SettlementRoads, SettlementSubmission } from '../../settlement-page/roads'
import type { Bill, PaymentLine } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { goBack } from '@/common/utils/navigation'
import { giveAnswer } from '@/composables/useHandOver'
import { ACTIONS, STATES } from '../../core/actions'
import { leaveSaved, paymentsAlone, sendPayments, wholeBill } from '../../settlement-page/roads'
import { isAwaited } from '../../settlement/rules/payStatus'
import { intoDelivery, isOfDelivery, mindingDelivery, paidOnDelivery } from './delivery'

const isOnline = ({ acctAttr }: PaymentLine) => Boolean(acctAttr)

/** The payments as the server has stored them. Its answer may hold only those that are paid online: the others are as they were sent. */
function storedPayments(sent: PaymentLine[], answered: PaymentLine[] = []): PaymentLine[] {
  if (!answered.length)
    return sent
  return answered.every(isOnline) ? [...sent.filter(line => !isOnline(line)), ...answered] : answered
}

/** An approved bill stays as it is: only its payments are saved. */
function approvedBill(save: SavePayments): SettlementRoad {
  return {
    text: '保存结算',
    takes: () => ({ actionKind: ACTIONS.UPDATE_SETTLE.code }),
    send: (sent, ignoreError) => sendPayments(save, sent, ignoreError),
    after(sent, { billPayment }) {
      giveAnswer(sent.trade.names.settlement, { ...sent.settlement, billPayment: storedPayments(sent.settlement.billPayment, billPayment) })
      leaveSaved(sent, goBack)
    },
  }
}

/** Whether the bill can't take effect yet: the tenant settles bills at that moment, and the customer still has to pay online. */
function isAwaiting({ settlement }: SettlementSubmission): boolean {
  const { allowSettleSaleEffect, isOpenOnlinePayment } = getBusiSetup() ?? {}
  return Boolean(allowSettleSaleEffect && isOpenOnlinePayment) && settlement.billPayment.some(isAwaited)
}

/** The given road. But while `isAwaiting`, the bill is only saved, and the customer is shown the codes to pay with. */
function payingFirst(road: SettlementRoad): (sent: SettlementSubmission) => SettlementRoad {
  const saving: SettlementRoad = {
    takes: sent => ({ ...road.takes?.(sent), actionKind: ACTIONS.UPDATE.code }),
    send: road.send,
    tells: road.tells,
    after: ({ bill, settlement, showCodes }, { billPayment }) => showCodes({ ...bill, billPayment: storedPayments(settlement.billPayment, billPayment) }),
  }
  return sent => isAwaiting(sent) ? saving : road
}

/** The roads for the settlement of a sale, a return or an order, by purpose. */
export function sellingRoads(savePayments: SavePayments, saveIntoDelivery: (bill: Bill, ignoreError: boolean) => Promise<unknown>): SettlementRoads {
  const whole = mindingDelivery(wholeBill)
  const joining = intoDelivery(saveIntoDelivery)
  const approved = approvedBill(savePayments)
  const [edited, stored] = [whole, mindingDelivery(paymentsAlone(savePayments))].map(payingFirst)
  return {
    newBill: ({ bill }) => isOfDelivery(bill) ? joining : whole,
    editedBill: edited,
    printedBill: edited,
    storedBill: stored,
    listedBill: stored,
    payments({ bill }) {
      if (isOfDelivery(bill))
        return paidOnDelivery
      return bill.billState === STATES.CHECKED.code ? approved : undefined
    },
    answer: () => undefined,
  }
}
