import type { Line } from '@/api/bill'
import type { OrderedLine, PurchaseOrder } from '@/api/purchase'
import type { Taking } from '@/bills/taking/useTaking'
import { getOrderDetail } from '@/api/purchase'
import { PURCHASE_DATASOURCE_TYPE } from '@/bills/kinds/buying/constants'
import { headerFrom, oddAmountFrom, oddAmountNow, takingFor } from '@/bills/kinds/buying/import/taking'
import { purchase } from '@/bills/kinds/purchase/trade'
import { figure } from '@/bills/lines/calculation'
import { underNewIds } from '@/bills/lines/links'

/** A purchase takes what hasn't arrived of an order. More may come than was ordered. */
export function fromOrder(): Taking<OrderedLine> {
  let order: PurchaseOrder
  const sourceOf = ({ busiOrderGoodsId }: Line) => busiOrderGoodsId

  return {
    ...takingFor(purchase, ({ notArrivalQuantity }: OrderedLine) => figure(notArrivalQuantity)),

    async lines(_, { orderId = '' }) {
      order = await getOrderDetail(orderId)
      return order.billDetail ?? []
    },

    sourceOf,
    follows: (bill, before) => oddAmountNow(order, bill, before, sourceOf),

    isAnew: ({ purchaseOrderId }) => purchaseOrderId !== order.id,

    async take(lines, bill, newIds) {
      const billDetail = await underNewIds(lines.map(line => ({ ...line, busiOrderGoodsId: line.id })), newIds)
      // What has been entered in the header since the first time stays.
      if (bill.purchaseOrderId === order.id)
        return { billDetail }
      return {
        ...headerFrom(order),
        dataSourceType: PURCHASE_DATASOURCE_TYPE.PURCHASE_ORDER,
        dataSourceId: order.id,
        purchaseOrderId: order.id,
        originalOrderNo: order.billNo,
        eraseOddAmount: oddAmountFrom(order, lines),
        billDetail,
      }
    },
  }
}
