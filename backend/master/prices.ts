import type { GoodsItem } from './goods'
import type { PriceTypeName } from './priceTypes'
import type { Line } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { PriceRow, UnitType } from '@/api/goods'
import { times } from '../kit/amounts'
import { belongingTo, sampleNumber } from '../kit/make'
import { priceTypeNamed, priceTypes, samplePrice } from './priceTypes'

const QUOTATION = '报价单'
const RECENT = '最近价格'

/** Whether the customer's quotation has these goods. In the samples it has two thirds of all goods with a price. */
export function isQuoted({ id, baseWholesalePrice }: GoodsItem, customer: Customer): boolean {
  return Boolean(customer.isOffer && baseWholesalePrice) && sampleNumber(0, 2, 'quotation', customer.id, id) > 0
}

function wholesalePrice(goods: GoodsItem, unitType: UnitType): number | undefined {
  return { 0: goods.baseWholesalePrice, 1: goods.bigWholesalePrice, 2: goods.middleWholesalePrice }[unitType]
}

interface KeptPrice {
  pricetypeId: string
  unitType: UnitType
  price: number
}

/** The stored prices of goods, at first worked out from the wholesale prices. Pass the stored record: for a copy they are worked out anew. */
const keptPrices = belongingTo((goods: GoodsItem): KeptPrice[] => goods.unitList.flatMap(({ unitType }) =>
  priceTypes.map(type => ({ pricetypeId: type.id, unitType, price: samplePrice(type, wholesalePrice(goods, unitType)) }))))

function keptPrice(goods: GoodsItem, pricetypeId: string, unitType: UnitType): number {
  return keptPrices(goods).find(kept => kept.pricetypeId === pricetypeId && kept.unitType === unitType)?.price ?? 0
}

export function priceOf(goods: GoodsItem, type: PriceTypeName, unitType: UnitType): number {
  return keptPrice(goods, priceTypeNamed(type).id, unitType)
}

/** Replaces all prices of goods. The record itself repeats the wholesale prices, because lists show them. */
export function keepPrices(goods: GoodsItem, prices: KeptPrice[]): void {
  keptPrices(goods).splice(0, Infinity, ...prices)
  const wholesale = (unitType: UnitType) => priceOf(goods, '批发价', unitType) || undefined
  Object.assign(goods, { baseWholesalePrice: wholesale(0), bigWholesalePrice: wholesale(1), middleWholesalePrice: wholesale(2) })
}

/** One price for each price type and unit. */
function typePrices(goods: GoodsItem, unitType: UnitType): PriceRow[] {
  return priceTypes.map(({ id: pricetypeId, name: pricetypeName, fixedPricetypeId }) => ({
    id: `${goods.id}-${unitType}-${pricetypeId}`,
    unitType,
    pricetypeId,
    pricetypeName,
    fixedPricetypeId,
    price: keptPrice(goods, pricetypeId, unitType),
  }))
}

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
    ...typePrices(goods, unitType).map(price => ({ ...price, autoDiscountRate: customer?.discountRate ?? 100 })),
  ])
}

/** Picks a customer's price from those of one unit: the quoted one, else what he paid last if his record says so, else that of his price type. */
export function priceFor(prices: PriceRow[], customer: Customer): PriceRow | undefined {
  return prices.find(({ pricetypeName }) => pricetypeName === QUOTATION)
    ?? (customer.priceOrderKind === 0 ? prices.find(({ pricetypeName }) => pricetypeName === RECENT) : undefined)
    ?? prices.find(({ pricetypeId }) => pricetypeId === customer.applySupplyPrice)
}
