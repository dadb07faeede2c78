import type { Place } from '../../trade/place'
import type { Bill, Num } from '@/api/bill'
import { ORDER_SOURCES, SALE_DATASOURCE_TYPE, SALE_ORDER_TYPE } from './constants'

/** Codes come as numbers or as their text; an empty one is no code. */
function isOneOf(code: Num | undefined, ...codes: number[]): boolean {
  return codes.map(String).includes(String(code))
}

/** Where a sale bill came from, which decides what can still be changed on it. */
export function originOf({ dataSourceType, busiType, saleBookingId }: Pick<Bill, 'dataSourceType' | 'busiType' | 'saleBookingId'>) {
  const { VISIT, CAR, EXHIBIT, MARKET_SIGN } = SALE_DATASOURCE_TYPE
  return {
    isOrder: Boolean(saleBookingId),
    /** From an order that fixes the goods or earmarks the money. */
    isSpecialFixedOrder: isOneOf(busiType, SALE_ORDER_TYPE.FIXED, SALE_ORDER_TYPE.SPECIAL),
    /** From an order whose money is earmarked for certain goods or brands. */
    isSpecialOrder: isOneOf(busiType, SALE_ORDER_TYPE.SPECIAL),
    isCommonOrder: isOneOf(busiType, SALE_ORDER_TYPE.COMMON),
    isVisit: isOneOf(dataSourceType, VISIT),
    isCar: isOneOf(dataSourceType, CAR),
    /** Goods that were promised for a display or a market activity. */
    isExhibitIn: isOneOf(dataSourceType, EXHIBIT, MARKET_SIGN),
    isDisplayIn: isOneOf(dataSourceType, EXHIBIT),
    isMarketIn: isOneOf(dataSourceType, MARKET_SIGN),
  }
}

/** Whether a sale was made from an order, or a return takes back a sale that was made from a prepaid order. */
export function isOrdered({ dataSourceType }: Pick<Bill, 'dataSourceType'>): boolean {
  return isOneOf(dataSourceType, ...ORDER_SOURCES, SALE_DATASOURCE_TYPE.PREPAID_SALE_IN)
}

/** The bill was entered just now, on a visit or from the car, with customer and goods at hand. */
export function isOnTheSpot(bill: Bill, { page, isAdd }: Place): boolean {
  const { isVisit, isCar } = originOf(bill)
  return (page === 'add' || Boolean(isAdd)) && (isVisit || isCar)
}
