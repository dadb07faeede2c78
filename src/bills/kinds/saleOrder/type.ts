import type { Bill } from '@/api/bill'
import { SALE_ORDER_TYPE } from '../selling/constants'
import { SALE_ORDER_PRINT_TYPE } from './constants'

/** `busiType` in an address that starts an order of earmarked money, limited to brands. */
const FOR_BRANDS = 3

/** What kind of order it is. The code comes as a number or as its text. */
export function typeOf({ busiType }: Pick<Bill, 'busiType'>) {
  const is = (type: number) => String(busiType) === String(type)
  const isFixed = is(SALE_ORDER_TYPE.FIXED)
  const isSpecial = is(SALE_ORDER_TYPE.SPECIAL)
  return {
    isFixed,
    isSpecial,
    isCommon: is(SALE_ORDER_TYPE.COMMON),
    /** It is paid before anything is shipped. */
    isPrepaid: isFixed || isSpecial,
  }
}

/** The header of a new order of that type. */
export function ofType(busiType: number): Partial<Bill> {
  return busiType === FOR_BRANDS ? { busiType: SALE_ORDER_TYPE.SPECIAL, isFixBrand: true } : { busiType }
}

export function typeName(order: Pick<Bill, 'busiType' | 'isFixBrand'>): string {
  const { isFixed, isCommon } = typeOf(order)
  if (isFixed || isCommon)
    return isFixed ? '定品定量' : '普通订单'
  return order.isFixBrand ? '专款专用（指定品牌）' : '专款专用（指定商品）'
}

export function getPrintType(order: Pick<Bill, 'busiType'>): number {
  const { isFixed, isSpecial } = typeOf(order)
  if (isFixed)
    return SALE_ORDER_PRINT_TYPE.FIXED
  return isSpecial ? SALE_ORDER_PRINT_TYPE.SPECIAL : SALE_ORDER_PRINT_TYPE.COMMON
}

/** Whether goods can be added: to an ordinary order, and to one whose money is earmarked for brands, not for certain goods. */
export function takesGoods(order: Pick<Bill, 'busiType' | 'scopeType'>): boolean {
  const { isFixed, isSpecial } = typeOf(order)
  return !isFixed && !(isSpecial && String(order.scopeType) === '0')
}
