import type { Line } from '@/api/bill'
import type { PricedUnit } from '@/bills/lines/price'
import { AGREED_PRICES, SALE_LINE } from '@/bills/kinds/selling/saleLine'
import { getUnitListWithPrice, inOtherUnit } from '@/bills/lines/price'

/** What was agreed for each small unit, in a unit that holds so many of them. */
export function agreedPrice({ unitPrice, originalPrice, unitConvert, discountRate }: Line, convert: Line['unitConvert']) {
  return {
    unitPrice: inOtherUnit(unitPrice, unitConvert, convert),
    originalPrice: inOtherUnit(originalPrice ?? unitPrice, unitConvert, convert),
    discountRate: discountRate ?? 100,
  }
}

/** The units of a line whose price was agreed, whatever the customer pays otherwise. */
export function agreedUnits(source: Line): PricedUnit[] {
  return getUnitListWithPrice({ ...source, priceSource: AGREED_PRICES[0] }, {}, SALE_LINE)
    .map(unit => ({ ...unit, ...agreedPrice(source, unit.unitConvert), priceSource: source.priceSource ?? '' }))
}
