import { request } from '@/common/utils/request'

/** How a price follows from the wholesale price. */
export interface PriceFormula {
  /** 0 plus, 1 minus, 2 times, 3 divided by. */
  mathExprOperator?: number | null
  mathExprValue?: number | string | null
  /** The decimals of the small unit's price: 0, 1, 2 or 4. */
  unitPriceCalculationRule?: number | null
  /** The decimals of the bigger units' prices. */
  piecePriceCalculationRule?: number | null
}

export interface PriceType extends PriceFormula {
  id: string
  name: string
  /** True for a price type of the system, false for one of the tenant's own. */
  isFixed: boolean
  /** "1" purchase, "2" floor, "3" wholesale, "4" retail. */
  fixedPricetypeId?: string
}

export const WHOLESALE = '批发价'

export function getPriceList() {
  return request<PriceType[] | null>({ url: 'goods/price/type/list' })
}
