import type { Amendment, StoredBill } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Num, OrderLine } from '@/api/bill'
import { CATS } from '../../../src/common/config/bills'
import { knownBill } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { ledgerOf } from '../../ledger/ledger'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'

export function takenFrom(orderId: string, lineId: string, quantity: Num, amount: Num = 0): Posting[] {
  return [
    { book: 'taken', of: orderId, item: lineId, amount: Number(quantity) },
    { book: 'takenAmount', of: orderId, item: lineId, amount: Number(amount) },
  ]
}

/** An order with what is left to ship of it. */
export function withShippable(order: StoredBill, tenant: Tenant): StoredBill {
  const ledger = ledgerOf(tenant)
  return {
    ...order,
    shippableAmount: rounded((order.saleAmount ?? 0) - ledger.read({ book: 'takenAmount', of: order.id }).balance),
    billDetail: order.billDetail.map((line): OrderLine => {
      const shippableQuantity = rounded(Number(line.quantity) - ledger.read({ book: 'taken', of: order.id, item: line.id }).balance, 3)
      return { ...line, shippableQuantity, shippableQuantityUnit: unitText(shippableQuantity, goodsOf(tenant).find(line.goodsId).unitList) }
    }),
  }
}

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

/** A sale takes its lines out of the order that it was made from. */
export const shipping: Amendment = {
  cats: [CATS.SALE.id],
  postings: ({ saleBookingId, billDetail }) => billDetail.flatMap(({ busiOrderGoodsId, quantity, unitAmount }) =>
    saleBookingId && busiOrderGoodsId ? takenFrom(saleBookingId, busiOrderGoodsId, quantity, unitAmount) : []),
  detail: (bill, { var: { tenant } }) => {
    const order = knownBill(tenant, bill.saleBookingId)
    return order ? withOrder(bill, withShippable(order, tenant)) : bill
  },
}
