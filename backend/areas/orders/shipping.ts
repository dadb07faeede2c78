import type { Amendment, Step, StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { StoredOrder } from './progress'
import type { OrderLine } from '@/api/bill'
import { CATS } from '../../../src/common/config/bills'
import { EFFECTIVE } from '../../bills/states'
import { book, knownBill } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { amountLeftOf, BY_HAND, isAllShipped, isEarmarked, isOpen, leftOf, OPEN, SHIPPED, takenFrom, withProgress } from './progress'

const orderOf = (tenant: Tenant, { saleBookingId }: StoredBill) => saleBookingId ? knownBill<StoredOrder>(tenant, saleBookingId) : undefined

/** What a sale bill shows of the order that it delivers. */
function withOrder(bill: StoredBill, order: StoredBill): StoredBill {
  const { billNo: originalOrderNo, busiType, busiTypeName, scopeType, shippableAmount } = order
  return {
    ...bill,
    ...{ originalOrderNo, busiType, busiTypeName, scopeType, shippableAmount },
    billDetail: bill.billDetail.map((line) => {
      const ordered: OrderLine | undefined = order.billDetail.find(({ id }) => id === line.busiOrderGoodsId)
      if (!ordered)
        return line
      const { quantityLimit, quantityLimitUnit, shippableQuantity, shippableQuantityUnit } = ordered
      return { ...line, quantityLimit, quantityLimitUnit, shippableQuantity, shippableQuantityUnit }
    }),
  }
}

function checkShipment(bill: StoredBill, { tenant }: Step): void {
  const order = orderOf(tenant, bill)
  if (!order)
    return
  if (!isOpen(order))
    throw new Refusal(`销售订单【${order.billNo}】未生效或已完结，不能发货`)
  if (isEarmarked(order)) {
    if ((bill.saleAmount ?? 0) > amountLeftOf(tenant, order))
      throw new Refusal('销售金额不能超过订单的可发货金额')
    return
  }
  for (const ordered of order.billDetail) {
    const shipped = sumOf(bill.billDetail.filter(({ busiOrderGoodsId }) => busiOrderGoodsId === ordered.id), ({ quantity }) => quantity)
    if (rounded(shipped, 3) > leftOf(tenant, order, ordered))
      throw new Refusal(`【${ordered.name}】的数量不能超过可发货数量`)
  }
}

/** A sale takes its lines out of the order that it was made from. The last one completes the order, and undoing it opens it again. */
export const shipping: Amendment = {
  cats: [CATS.SALE.id],
  checks: [checkShipment],
  postings: (bill, tenant) => {
    const order = orderOf(tenant, bill)
    // Earmarked money pays for all goods of the sale, also for those that don't come from the order.
    return bill.billDetail.flatMap(({ busiOrderGoodsId, quantity, saleAmount }) =>
      order && (busiOrderGoodsId || isEarmarked(order)) ? takenFrom(order.id, busiOrderGoodsId ?? '', quantity, saleAmount) : [])
  },
  follow: (bill, tenant) => {
    const order = orderOf(tenant, bill)
    if (order?.billState === EFFECTIVE && order.overStatus !== BY_HAND)
      book(tenant, { ...order, overStatus: isAllShipped(tenant, order) ? SHIPPED : OPEN })
  },
  detail: (bill, { var: { tenant } }) => {
    const order = orderOf(tenant, bill)
    return order ? withOrder(bill, withProgress(order, tenant)) : bill
  },
}
