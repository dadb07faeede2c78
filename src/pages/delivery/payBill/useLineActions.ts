import type { LineActionKey } from '../body/lines'
import type { Status } from '../status'
import type { Delivery, DeliveryLine } from '@/api/delivery'
import type { Trade } from '@/bills/trade/types'
import { getDeliveryPaymentSettleinfo, singlePaymentCancelSettle, singlePaymentDelivered } from '@/api/delivery'
import { sale } from '@/bills/kinds/sale/trade'
import { saleReturn } from '@/bills/kinds/saleReturn/trade'
import { DELIVERY } from '@/bills/kinds/selling/delivery'
import { getBusiSetup } from '@/common/utils/auth'
import { escapeHtml } from '@/common/utils/html'
import { navigateTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useWayOut } from '@/composables/useWayOut'
import { isCarried, LINE_ACTIONS } from '../body/lines'
import { BILL_TYPE, RECEIVABLE } from '../constants'
import { eventsOf, hasLine, tell } from '../status'

/** The news that a line of a delivery has changed, for each page that has to load again. */
const LINE_CHANGED = eventsOf('info', 'payBill', 'myList')

type Action = (line: DeliveryLine, delivery: Delivery) => unknown

const tradeOf = ({ billType }: DeliveryLine): Trade => billType === BILL_TYPE.SALE ? sale : saleReturn

/** Tells the user which right he lacks, if any. A bill that is added on the road is approved as it is saved, which takes a second right. */
function mayEnter({ cat }: Trade, approves = false): boolean {
  const mayApprove = hasPermission('bill:sale:examine') && getBusiSetup()?.enableSaleExamine
  const lacking = !hasPermission('bill:sale:save') ? '录入' : approves && !mayApprove ? '审核' : ''
  if (lacking)
    tell(`无${cat.name}${lacking}权限，无法操作`)
  return !lacking
}

function specialEdit({ saleSalingBillId }: DeliveryLine, { id }: Delivery, query: string) {
  return navigateTo(`/pages/sale/specialEdit/specialEdit?billId=${saleSalingBillId}&deliveryBillId=${id}&${query}`)
}

/** What the buttons of a delivery's cards do. */
export function useLineActions({ isOnTheRoad, changeStatus, attempt }: Status) {
  const { giveUp, isClosed } = useWayOut()

  const adding = (trade: Trade): Action => (line, delivery) => mayEnter(trade, true) && specialEdit(line, delivery, `billCatId=${trade.cat.id}`)

  const marking = (key: LineActionKey, isNotDelivered: boolean): Action => (line, delivery) => changeStatus({
    text: LINE_ACTIONS[key],
    subject: `${line.billType === BILL_TYPE.OLD_RECEIVABLE ? '' : tradeOf(line).cat.name}${line.billNo}`,
    record: line.saleReconcileBillDetailId,
    send: () => singlePaymentDelivered({ id: line.saleReconcileBillDetailId, billId: delivery.billId, isNotDelivered, scene: DELIVERY.source }),
    landed: hasLine(delivery, line.saleReconcileBillDetailId, stored => Boolean(stored.isNotDelivered) === isNotDelivered),
    tells: LINE_CHANGED,
  })

  async function settleBill(line: DeliveryLine, deliveryId: string) {
    const { api, names: { settlement } } = tradeOf(line)
    const bill = await attempt(() => api.detailByid({ id: line.saleSalingBillId }))
    if (!bill || isClosed())
      return
    storage.set(settlement.key, { ...bill, originDataSource: DELIVERY.source, deliveryId, deliveryDetailId: line.saleReconcileBillDetailId })
    await navigateTo(settlement.page)
  }

  async function collect({ id, saleReconcileBillDetailId: billDetailId, customerId }: DeliveryLine, billId: string) {
    const answer = await attempt(async () => ({ owed: await getDeliveryPaymentSettleinfo({ billId, billDetailId, scene: DELIVERY.source }) }))
    if (!answer || isClosed())
      return
    if (!answer.owed)
      return giveUp('页面参数错误，未获取到单据信息')
    storage.set(RECEIVABLE.key, answer.owed)
    await navigateTo(`${RECEIVABLE.page}?urlParams=${encodeURIComponent(JSON.stringify({ id, billId, billDetailId, customerId }))}`)
  }

  const actions: Record<LineActionKey, Action> = {
    // Only for a customer without a phone number: with one, the menu itself dials.
    phone: () => tell('请到客户资料辅助信息中维护联系人电话'),
    addSale: adding(sale),
    addReturn: adding(saleReturn),
    noSent: marking('noSent', true),
    cancelNoSent: marking('cancelNoSent', false),
    changeOrder: (line, delivery) =>
      mayEnter(tradeOf(line)) && specialEdit(line, delivery, `billCatId=${line.billCatId ?? sale.cat.id}&isEdit=true&isDelivery=${isCarried(line)}`),
    async settlement(line, { id }) {
      const isOld = line.billType === BILL_TYPE.OLD_RECEIVABLE
      const content = `确定对单据${escapeHtml(line.billNo)}操作「结算」吗？结算操作后其他操作功能将不能修改！`
      if ((isOld || mayEnter(tradeOf(line))) && await askUser({ content }) && line.saleReconcileBillDetailId)
        await (isOld ? collect : settleBill)(line, id)
    },
    cancelSettlement: (line, delivery) => changeStatus({
      text: LINE_ACTIONS.cancelSettlement,
      subject: `配送单${delivery.billNo}`,
      record: line.saleReconcileBillDetailId,
      send: () => singlePaymentCancelSettle({ billDetailId: line.saleReconcileBillDetailId }),
      landed: hasLine(delivery, line.saleReconcileBillDetailId, stored => !stored.hasSettlement),
      tells: LINE_CHANGED,
    }),
  }

  return async (key: LineActionKey, line: DeliveryLine, delivery: Delivery) => {
    if (key === 'phone' || await isOnTheRoad(delivery.id))
      await actions[key](line, delivery)
  }
}
