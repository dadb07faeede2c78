import type { Line } from '@/api/bill'
import type { Order } from '@/common/utils/request'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { calc } from '@/common/utils/calc'
import { figure, readBack } from '../lines/calculation'
import { inOtherUnit } from '../lines/price'

/** A line of another document, and what is taken of it. */
export interface Offer<L extends Line = Line> {
  /** The line as the document has it. */
  source: L
  /** The same line with the quantity and unit that are taken. It keeps the id of `source`. */
  line: L
  isTicked: boolean
}

/** What the lines are narrowed down by, on the phone. */
export interface OfferFilter {
  keywords: string
  kinds: SelectorOption[]
  brands: SelectorOption[]
  sort: Order[]
}

export const NO_QUANTITY = { unitQuantity: '', quantity: '', unitAssist: '', quantityAssist: '' }

/** A line without a brand or a category passes that filter. */
export function matches(line: Line, { keywords, kinds, brands }: OfferFilter): boolean {
  // People scan a bottle, also of what was sold by the box.
  const barcodes = line.goodsDetail?.unitList.map(({ barcode }) => barcode) ?? []
  const isAmong = (chosen: SelectorOption[], own?: string) => !chosen.length || !own || chosen.some(({ id }) => String(id) === String(own))
  return isAmong(brands, line.brandId)
    && isAmong(kinds, line.goodsKindsId ?? line.goodsDetail?.baseInfo.goodsKindsId)
    && [line.name, line.code, line.barcode, line.goodsSpecs, ...barcodes].join(' ').toUpperCase().includes(keywords.toUpperCase())
}

/** Without a sort order, the lines stay in the order of their documents. */
export function sorted<O extends Offer>(offers: O[], [order]: Order[]): O[] {
  if (!order)
    return offers
  const keyOf = ({ source }: O) => String(source[order.column as keyof Line] ?? '')
  const direction = order.asc === false ? -1 : 1
  return [...offers].sort((a, b) => keyOf(a) === keyOf(b) ? 0 : keyOf(a) < keyOf(b) ? -direction : direction)
}

/** A quantity in small units, and how it is shown in the line's own unit: 5 bottles of a box of 12 are shown as 0.417, but stay 5. */
export function quantityIn({ unitConvert }: Line, quantity: number): Pick<Line, 'unitQuantity' | 'quantity'> {
  return { quantity, unitQuantity: readBack(quantity, figure(unitConvert, 1)) }
}

/** What changes in a line if `quantity` doesn't fill whole units of it: the line gets its small unit, and the prices for that. */
export function inFilledUnit(line: Line, quantity: number): Partial<Line> {
  const { unitConvert, unitPrice, originalPrice, goodsDetail } = line
  if (!calc(quantity).mod(figure(unitConvert, 1)).toNum())
    return {}
  const { unitName = '', barcode = '' } = goodsDetail?.unitList.find(({ unitType }) => unitType === 0) ?? {}
  return {
    unitType: 0,
    unitConvert: 1,
    unitName,
    barcode,
    unitPrice: inOtherUnit(unitPrice, unitConvert, 1),
    originalPrice: inOtherUnit(originalPrice, unitConvert, 1),
  }
}
