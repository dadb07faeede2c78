import type { StoredBill } from '../../bills/store'
import type { Tenant } from '../../system/tenants'
import type { Bill, Line, OrderLine } from '@/api/bill'
import { rounded } from '../../kit/amounts'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'

type Order = Pick<StoredBill, 'shippableAmount'> & { billDetail: OrderLine[] }

/** Takes lines of a sale bill out of the order that they were made from, or puts them back. */
export function ship(tenant: Tenant, order: Order, lines: Line[], direction: 1 | -1): void {
  for (const { busiOrderGoodsId, goodsId, quantity, unitAmount } of lines) {
    const ordered = order.billDetail.find(({ id }) => id === busiOrderGoodsId)
    if (!ordered)
      continue
    ordered.shippableQuantity = rounded(Number(ordered.shippableQuantity) - Number(quantity) * direction, 3)
    ordered.shippableQuantityUnit = unitText(ordered.shippableQuantity, goodsOf(tenant).find(goodsId).unitList)
    order.shippableAmount = rounded(Number(order.shippableAmount) - Number(unitAmount) * direction)
  }
}

/** What a sale bill shows of the order that it delivers. */
export function withOrder<B extends Bill>(bill: B, order?: StoredBill): B {
  if (!order)
    return bill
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
