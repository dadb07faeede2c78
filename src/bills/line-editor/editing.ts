import type { PricedParty } from '../lines/price'
import type { BatchQuantity, Bill, Line, OfferedGoods, OrderLine } from '@/api/bill'

type Limits = Partial<Pick<OrderLine, 'shippableQuantity' | 'shippableQuantityUnit' | 'quantityLimit' | 'canReturnQuantity' | 'deal'>>

/** A goods line on a page of its own, with facts about the goods and the limits that its source document sets. */
export interface GoodsLine extends Line, Limits, Partial<Pick<OfferedGoods, 'isNewGoods' | 'defaultImage' | 'imageList' | 'availableStockQtyAssist'>> {
  availableStockQty?: number
  /** How its units relate, as text. */
  unitConvertAssist?: string
  /** Its production date is only noted. */
  isEnableExpirationRemarks?: boolean
  /** Of goods that were refused on delivery: all that was delivered, with the sign turned. */
  originQuantity?: number
  originBillManufactureDate?: BatchQuantity[]
}

/** What the user may still change. */
export interface Permits {
  /** Prices, discount and amounts. */
  price: boolean
  type: boolean
  quantity: boolean
  /** Quantities below zero. */
  negative: boolean
  batches: boolean
  /** The same goods for nothing, beside those that are paid. */
  gift: boolean
  /** More lines of the same goods. */
  rows: boolean
}

/** Which amounts of a line the user wants to see: where that is kept, and where it is set. */
export interface LineSettings {
  key: string
  page: string
}

/** What is wrong with a line, as the user reads it; nothing when it is right. `goods` is the line as it was handed in. */
export type LineCheck = (line: Line, goods: GoodsLine) => string

/** What a bill type decides about the editor of its goods lines. */
export interface LineEditing {
  settings: LineSettings
  /** `goods` is what was handed in, `line` what a row has made of it. */
  permits: (bill: Bill, goods: GoodsLine, party: PricedParty, line: Line) => Permits
  /** Explains why some lines of that bill can't be changed. */
  help?: (bill: Bill) => string
  /** The batches must make up the whole quantity. */
  isExact?: (bill: Bill) => boolean
  /** Batches that don't fill the line's unit are rounded away from zero, not to the nearest. */
  roundsBatchesUp?: boolean
  /** Further checks, by field: for a usual field, after its own check, or for a field that only this type of bill has. */
  checks?: Record<string, LineCheck>
  /** How much the document that the line was taken from still allows by now. For a return also what the line was sold for. */
  limit?: (bill: Bill, goods: GoodsLine) => Promise<Limits>
  /** In small units, the most that the field for the quantity takes. */
  most?: (goods: GoodsLine) => number | undefined
  /** The line of the order that this one was taken from, if its price holds in every unit. */
  agreed?: (bill: Bill, goods: GoodsLine) => Promise<Line | undefined>
}
