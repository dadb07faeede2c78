import type { LinePolicy } from './policy'
import type { Deal, Line, Num, UnitPrice } from '@/api/bill'
import type { PriceRow, UnitEntry, UnitType } from '@/api/goods'
import { pick } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { isPresent } from '@/common/utils/validate'
import { dealOf, fixedDeal, pricesAt } from './deal'
import { figure } from './figure'

export const QUOTATION = '报价单'
const RECENT_PRICE = '最近价格'
const RECENT_PRICE_ORDER = 0
const RETAIL = '4'

/** What decides about the prices of a customer or supplier. */
export interface PricedParty {
  isOffer?: boolean
  /** 0: the most recent price counts. */
  priceOrderKind?: number
  /** The price type that applies to the party. */
  applySupplyPrice?: string
}

/** A unit, and all that a line takes over when the user chooses it. */
export type PricedUnit = UnitEntry & UnitPrice & Pick<Line, 'deal'>

type Rules = Pick<LinePolicy, 'fixedSources' | 'quotation' | 'rowUnitPrice'>

/** The price that counts for one unit: the first of quotation, recent price, the party's price type and the line's price source. */
export function getPriceByUnitTypeAndStrategy(
  unitType: UnitType,
  priceList: PriceRow[],
  party: PricedParty,
  priceSource: string | undefined,
  { fixedSources, quotation }: Rules,
): PriceRow | undefined {
  if (priceSource && fixedSources.includes(priceSource))
    return undefined
  const rows = priceList.filter(row => row.unitType === unitType)
  const last = (test: (row: PriceRow) => boolean) => rows.filter(test).at(-1)
  return (party.isOffer && quotation ? last(row => row.pricetypeName === QUOTATION) : undefined)
    ?? (party.priceOrderKind === RECENT_PRICE_ORDER ? last(row => row.pricetypeName === RECENT_PRICE) : undefined)
    ?? (party.applySupplyPrice ? last(row => row.pricetypeId === party.applySupplyPrice) : undefined)
    ?? rows.find(row => row.pricetypeName === priceSource)
}

function fromRow(row: PriceRow, { rowUnitPrice }: Rules) {
  const rate = row.autoDiscountRate ?? 100
  const computed = calc(row.price).times(rate).div(100).to4()
  return {
    originalPrice: row.price,
    discountRate: rate,
    autoDiscountRate: rate,
    priceSource: row.pricetypeName,
    unitPrice: rowUnitPrice ? row.unitPrice ?? computed : computed,
  }
}

/** Converts the price of one unit into that of another. `convert` and `otherConvert`: how many small units they hold. */
export function inOtherUnit(price: Num | undefined, convert: Num | undefined, otherConvert: Num | undefined): number {
  return calc(figure(price)).times(figure(otherConvert, 1)).div(figure(convert, 1)).to4()
}

/** Gives a unit the price of another one, converted: a small unit costs the same in both. */
export function pricedLike(unit: PricedUnit, { unitConvert, originalPrice, unitPrice, discountRate, priceSource }: PricedUnit): PricedUnit {
  // Prices that match already stay: 50 for a box, converted into 2.0833 for a bottle and back, would be 49.9992.
  if (unit.discountRate === discountRate && inOtherUnit(unit.originalPrice, unit.unitConvert, unitConvert) === originalPrice)
    return unit
  const price = inOtherUnit(unitPrice, unitConvert, unit.unitConvert)
  return {
    ...unit,
    priceSource,
    originalPrice: inOtherUnit(originalPrice, unitConvert, unit.unitConvert),
    discountRate,
    autoDiscountRate: discountRate,
    unitPrice: price,
    autoUnitPrice: price,
  }
}

function scaled(line: Line, deal: Deal, unit: UnitEntry) {
  const { originalPrice = 0, unitPrice = 0 } = pricesAt(deal, unit.convertRelation)
  const rate = line.discountRate ?? 100
  return { originalPrice, unitPrice, discountRate: rate, autoDiscountRate: rate, priceSource: line.priceSource ?? '' }
}

/** Whether the line keeps the price of the document that it was taken from. */
function isTaken({ busiOrderGoodsId, parentId1, deal, priceSource = '' }: Line, { fixedSources }: Rules): boolean {
  return Boolean(busiOrderGoodsId || parentId1 || deal?.isFixed) || fixedSources.includes(priceSource)
}

/** Whether a price list has a price for the goods, in any unit. */
function isPricedBy(source: string, priceList: PriceRow[]): boolean {
  return priceList.some(({ pricetypeName, price }) => pricetypeName === source && figure(price))
}

/** Goods can be quoted for nothing, or have cost nothing the last time. Any other price of 0 isn't set yet. */
function costsNothing(price: Num | undefined, source = '', priceList: PriceRow[] = []): boolean {
  return !figure(price) && [QUOTATION, RECENT_PRICE].includes(source) && !isPricedBy(source, priceList)
}

/** The units in which a line can be entered, each with the price it would have. `source`: the price list that counts where the party has none. */
export function getUnitListWithPrice(line: Line, party: PricedParty, rules: Rules, source = line.priceSource): PricedUnit[] {
  const { unitList = [], priceList = [] } = line.goodsDetail ?? {}
  const codes = (line.threePartyCodeList ?? [])
  const deal = line.deal ?? dealOf(line)
  const keepsDeal = isTaken(line, rules)
  // Unless the goods are free, a price of 0 means that the unit has none yet: it gets the line's price, converted.
  const isFree = costsNothing(deal.originalPrice, source, priceList)
  const prices = priceList.filter(({ price, pricetypeName }) => isPresent(price) && (isFree || isPricedBy(pricetypeName, priceList)))
  return unitList.map((unit) => {
    const row = keepsDeal ? undefined : getPriceByUnitTypeAndStrategy(unit.unitType, prices, party, source, rules)
    const price = row && (isFree || figure(row.price)) ? fromRow(row, rules) : scaled(line, deal, unit)
    return {
      ...unit,
      ...price,
      autoUnitPrice: price.unitPrice,
      unitConvert: unit.convertRelation,
      threePartyCode: codes.find(({ unitType }) => unitType === unit.unitType)?.threePartyCode ?? '',
      retailPrice: priceList.find(({ unitType, fixedPricetypeId }) => unitType === unit.unitType && fixedPricetypeId === RETAIL)?.price ?? '',
      deal: keepsDeal ? deal : undefined,
    }
  })
}

/** The fields with the price that goods are offered at. It holds for the unit in which they are offered. */
export const OWN_PRICE = ['originalPrice', 'discountRate', 'unitPrice', 'priceSource'] as const

/** The units of a goods with their prices. For the unit that the goods are offered in, the server has worked the price out. */
export function pricedUnits(goods: Line, party: PricedParty, rules: Rules): PricedUnit[] {
  const units = getUnitListWithPrice(goods, party, rules).map(unit => unit.unitType === goods.unitType
    ? { ...unit, ...pick(goods, [...OWN_PRICE]), autoUnitPrice: goods.unitPrice ?? '', autoDiscountRate: goods.discountRate ?? '' } as PricedUnit
    : unit)
  // Some goods have a price for the box alone: their other units get it, converted.
  const { baseInfo, priceList } = goods.goodsDetail ?? {}
  const isFree = costsNothing(goods.originalPrice, goods.priceSource, priceList)
  const withPrice = isFree ? [] : units.filter(({ originalPrice }) => figure(originalPrice))
  // If several units have a price, the usual unit's is converted, so that the goods cost the same on each page.
  const priced = withPrice.find(({ unitType }) => String(unitType) === String(baseInfo?.defaultSaleUnit)) ?? withPrice.at(0)
  return units.map(unit => !priced || figure(unit.originalPrice) ? unit : pricedLike(unit, priced))
}

/** Fills in a missing price from the other units: the server looks only at the line's own. A gift needs none. */
export function fillPrice(line: Line, party: PricedParty, rules: Rules): void {
  if (figure(line.originalPrice) || line.isGift)
    return
  const own = pricedUnits(line, party, rules).find(({ unitType }) => unitType === line.unitType)
  Object.assign(line, own && pick(own, [...OWN_PRICE, 'autoUnitPrice', 'autoDiscountRate']))
}

const OF_UNIT = [
  'unitType',
  'unitName',
  'unitConvert',
  'barcode',
  'grossWeight',
  'volume',
  'threePartyCode',
  'retailPrice',
  'priceSource',
  'originalPrice',
  'discountRate',
  'unitPrice',
  'autoDiscountRate',
  'autoUnitPrice',
  'deal',
] as const

/** The units of a line that is offered at the price of its document. */
export function agreedUnits(source: Line, rules: Rules): PricedUnit[] {
  return getUnitListWithPrice({ ...source, deal: fixedDeal(source) }, {}, rules)
}

/** Gives a line the price of the document it was taken from, in the unit that it has. */
export function agreeOn(line: Line, deal: Deal): void {
  Object.assign(line, pricesAt(deal, line.unitConvert), { deal })
  // A gift adds nothing to the bill, but the gifts on an order lack this mark.
  line.isAmountClearing ||= line.isGift
}

/** Puts a line into another unit. What only the old unit had, a barcode say, is cleared. */
export function putInUnit(line: Line, unit: PricedUnit): void {
  Object.assign(line, Object.fromEntries(OF_UNIT.map(field => [field, unit[field]])))
}
