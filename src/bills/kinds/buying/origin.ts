import type { Place } from '../../trade/place'
import type { Bill, Num } from '@/api/bill'
import { PURCHASE_DATASOURCE_TYPE, PURCHASE_ORDER_TYPE } from './constants'

/** Codes come as numbers or as text. Compared as numbers, an empty one would count as 0. */
const is = (code: Num | undefined, wanted: number) => String(code) === String(wanted)

/** Where a bill came from, which decides what can still be changed on it. */
export function buyingOriginOf({ dataSourceType, busiType, scopeType, saleBookingId }: Partial<Bill>) {
  const isFixedOrder = is(busiType, PURCHASE_ORDER_TYPE.FIXED)
  const isSpecialOrder = is(busiType, PURCHASE_ORDER_TYPE.SPECIAL)
  const isCar = is(dataSourceType, PURCHASE_DATASOURCE_TYPE.CAR)
  const isVisit = is(dataSourceType, PURCHASE_DATASOURCE_TYPE.VISIT)
  return {
    isOrder: Boolean(saleBookingId),
    isSpecialOrder,
    isCommonOrder: is(busiType, PURCHASE_ORDER_TYPE.COMMON),
    /** From an order that fixes the goods or earmarks the money. */
    isSpecialFixedOrder: isFixedOrder || isSpecialOrder,
    /** The order names all its goods. */
    hasFixedGoods: isFixedOrder || (isSpecialOrder && is(scopeType, 0)),
    isCar,
    isVisit,
    isOnTheRoad: isCar || isVisit,
  }
}

/** The bill was entered just now, on a visit or from the car. */
export function isOnTheSpot(bill: Bill, { isAdd }: Place): boolean {
  return Boolean(isAdd) && buyingOriginOf(bill).isOnTheRoad
}
