import type { Line } from '@/api/bill'
import type { OrderedLine, PurchaseOrder } from '@/api/purchase'
import type { Taking } from '@/bills/taking/useTaking'
import { getOrderDetail } from '@/api/purchase'
import { PURCHASE_DATASOURCE_TYPE } from '@/bills/kinds/buying/constants'
import { headerFrom, oddAmountFrom, oddAmountNow, takingFor } from '@/bills/kinds/buying/import/taking'
import { purchase } from '@/bills/kinds/purchase/trade'
import { figure } from '@/bills/lines/calculation'
import { underNewIds } from '@/bills/lines/links'
import { getUnitInfo, smallUnitsIn } from '@/common/utils/unit'

/** The server may give the price of one unit as the amount of a line. If the amount doesn't fit the price, the price counts. */
function withOwnAmount(line: OrderedLine): OrderedLine {
  const [price, amount, quantity] = [line.unitPrice, line.unitAmount, line.quantity].map(value => figure(value))
  const units = quantity / figure(line.unitConvert, 1)
  // The server may round prices and amounts to cents, and quantities to thousandths: one bottle of a box of 60 is 0.017 boxes.
  const rounding = Math.abs(units) / 200 + price / 1000 + 0.01
  const isOther = price && amount && Math.abs(amount - price * units) > rounding
  return isOther ? { ...line, unitAmount: undefined, originalAmount: undefined, unitPriceIsForward: true } : line
}

/** How much is still to come, in small units. Some servers count in the line's own unit: then the text beside it has the exact quantity. */
function openOf(line: OrderedLine): number {
  const open = figure(line.notArrivalQuantity)
  // More has come, or gone back, than was ordered: nothing is left to take.
  if (open * figure(line.quantity) < 0)
    return 0
  const info = getUnitInfo(line)
  const told = smallUnitsIn(line.notArrivalQuantityAssist, info)
  // If the line's unit and the small unit have the same name, the text doesn't show in which of them the server counts.
  const isInOwnUnit = line.unitName !== info.smallUnit && Math.abs(told / figure(line.unitConvert, 1) - open) < 0.01
  return isInOwnUnit ? told : open
}

/** A purchase takes what hasn't arrived of an order. More may come than was ordered. */
export function fromOrder(): Taking<OrderedLine> {
  let order: PurchaseOrder
  const sourceOf = ({ busiOrderGoodsId }: Line) => busiOrderGoodsId

  return {
    ...takingFor(purchase, openOf),

    async lines(_, { orderId = '' }) {
      order = { ...await getOrderDetail(orderId), id: orderId }
      return (order.billDetail ?? []).map(withOwnAmount)
    },

    sourceOf,
    follows: (bill, before) => oddAmountNow(order, bill, before, sourceOf),

    isAnew: ({ purchaseOrderId }) => purchaseOrderId !== order.id,

    async take(lines, bill, newIds) {
      const billDetail = await underNewIds(lines.map(line => ({ ...line, busiOrderGoodsId: line.id })), newIds)
      // The purchase was filled from this order before: its header stays, with what the user has entered there since.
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
