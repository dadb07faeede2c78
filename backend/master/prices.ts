import type { GoodsItem } from './goods'
import type { Line } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { PriceRow, UnitType } from '@/api/goods'
import { times } from '../kit/amounts'
import { belongingTo, between } from '../kit/make'
import { priceTypes } from './priceTypes'

const QUOTATION = '报价单'
const RECENT = '最近价格'

/** A customer with a quotation has one for two of three goods that have a price. */
export function isQuoted({ id, baseWholesalePrice }: GoodsItem, customer: Customer): boolean {
  return Boolean(customer.isOffer && baseWholesalePrice) && between(0, 2, 'quotation', customer.id, id) > 0
}

function wholesalePrice(goods: GoodsItem, unitType: UnitType): number | undefined {
  return { 0: goods.baseWholesalePrice, 1: goods.bigWholesalePrice, 2: goods.middleWholesalePrice }[unitType]
}

/** One price for each price type and unit, worked out once. */
const typePrices = belongingTo((goods: GoodsItem) => goods.unitList.flatMap(({ unitType }) =>
  priceTypes.map(({ id: pricetypeId, name: pricetypeName, factor, fixedPricetypeId }): PriceRow => ({
    id: `${goods.id}-${unitType}-${pricetypeId}`,
    unitType,
    pricetypeId,
    pricetypeName,
    fixedPricetypeId,
    price: times(2, wholesalePrice(goods, unitType), factor),
  }))))

/** The prices of goods in one unit or in all; for a customer with his discount, his quotation and what he paid the last time. */
export function pricesOf(goods: GoodsItem, customer?: Customer, last?: Line, only?: UnitType): PriceRow[] {
  const units = goods.unitList.filter(({ unitType }) => only === undefined || unitType === only)
  const own = (pricetypeName: string, unitType: UnitType, price: number): PriceRow =>
    ({ id: `${goods.id}-${unitType}-${pricetypeName}`, unitType, pricetypeName, price, autoDiscountRate: 100 })
  const isOffered = customer && isQuoted(goods, customer)
  const paidPrice = last?.unitConvert && last.unitPrice
  return units.flatMap(({ unitType, convertRelation }) => [
    ...isOffered ? [own(QUOTATION, unitType, times(2, wholesalePrice(goods, unitType), 0.92))] : [],
    ...paidPrice ? [own(RECENT, unitType, times(4, paidPrice, convertRelation, 1 / last.unitConvert!))] : [],
    ...typePrices(goods)
      .filter(price => price.unitType === unitType)
      .map(price => ({ ...price, autoDiscountRate: customer?.discountRate ?? 100 })),
  ])
}

/** The price that a customer gets in one unit: as quoted, else as the last time if he is priced so, else by his price type. */
export function priceFor(prices: PriceRow[], customer: Customer): PriceRow | undefined {
  return prices.find(({ pricetypeName }) => pricetypeName === QUOTATION)
    ?? (customer.priceOrderKind === 0 ? prices.find(({ pricetypeName }) => pricetypeName === RECENT) : undefined)
    ?? prices.find(({ pricetypeId }) => pricetypeId === customer.applySupplyPrice)
}
