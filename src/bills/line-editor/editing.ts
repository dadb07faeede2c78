import type { PricedParty } from '../lines/price'
import type { BatchQuantity, Bill, Line, OfferedGoods, OrderLine } from '@/api/bill'

type Limits = Partial<Pick<OrderLine, 'shippableQuantity' | 'shippableQuantityUnit' | 'quantityLimit'>>

/** A goods line with what its page tells about the goods. */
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
  saleType: boolean
  quantity: boolean
  /** Goods that come back, as negative quantities. */
  returns: boolean
  batches: boolean
  /** The same goods for nothing, beside those that are paid. */
  gift: boolean
  /** More lines of the same goods. */
  rows: boolean
}

/** What a bill type decides about the pages of a single goods line. */
export interface LineEditing {
  permits: (bill: Bill, goods: GoodsLine, party: PricedParty) => Permits
  /** Explains why some lines of that bill can't be changed. */
  help: (bill: Bill) => string
  /** The batches must make up the whole quantity. */
  isExact: (bill: Bill) => boolean
  /** Why goods come back, unless the user says otherwise. */
  reason: (line: GoodsLine) => string
  /** Why the quantity of a line can't stand, beyond being one. */
  objection: (line: Line, goods: GoodsLine) => string
  /** How much may go out by now. */
  limits: (bill: Bill, goods: GoodsLine) => Promise<Limits>
  /** The line of an order whose price holds in every unit. */
  agreed: (bill: Bill, goods: GoodsLine) => Promise<Line | undefined>
  /** For a line of a saved bill: what is left to ship, as text. */
  left: (line: GoodsLine, dataSourceId: string) => Promise<string>
}
