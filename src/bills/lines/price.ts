import type { LinePolicy } from './policy'
import type { Line, Num, UnitPrice } from '@/api/bill'
import type { PriceRow, UnitEntry, UnitType } from '@/api/goods'
import { calc } from '@/common/utils/calc'
import { figure } from './calculation'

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

/** A unit with all that choosing it writes into a line. */
export type PricedUnit = UnitEntry & UnitPrice

type Rules = Pick<LinePolicy, 'fixedSources' | 'quotation' | 'rowUnitPrice'>

/** The price that counts for one unit: quotation, recent price, the party's price type, the line's own. */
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

/** What a unit costs, as the price of another one. Both hold so many small units. */
export function inOtherUnit(price: Num | undefined, convert: Num | undefined, otherConvert: Num | undefined): number {
  return calc(figure(price)).div(figure(convert, 1)).times(figure(otherConvert, 1)).to4()
}

function scaled(line: Line, unit: UnitEntry) {
  const rate = line.discountRate ?? 100
  const originalPrice = Number(line.unitType) === Number(unit.unitType)
    ? line.originalPrice ?? 0
    : inOtherUnit(line.originalPrice, line.unitConvert, unit.convertRelation)
  return {
    originalPrice,
    discountRate: rate,
    autoDiscountRate: rate,
    priceSource: line.priceSource ?? '',
    unitPrice: calc(figure(originalPrice)).times(figure(rate)).div(100).to4(),
  }
}

/** The units in which a line can be entered, each with the price it would have. */
export function getUnitListWithPrice(line: Line, party: PricedParty, rules: Rules): PricedUnit[] {
  const { unitList = [], priceList = [] } = line.goodsDetail ?? {}
  const codes = (line.threePartyCodeList ?? [])
  return unitList.map((unit) => {
    const row = getPriceByUnitTypeAndStrategy(unit.unitType, priceList, party, line.priceSource, rules)
    const price = row ? fromRow(row, rules) : scaled(line, unit)
    return {
      ...unit,
      ...price,
      autoUnitPrice: price.unitPrice,
      unitConvert: unit.convertRelation,
      threePartyCode: codes.find(({ unitType }) => unitType === unit.unitType)?.threePartyCode ?? '',
      retailPrice: priceList.find(({ unitType, fixedPricetypeId }) => unitType === unit.unitType && fixedPricetypeId === RETAIL)?.price ?? '',
    }
  })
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
] as const

/** What the new unit doesn't have, a barcode say, goes with the old one. */
export function putInUnit(line: Line, unit: PricedUnit): void {
  Object.assign(line, Object.fromEntries(OF_UNIT.map(field => [field, unit[field]])))
}
