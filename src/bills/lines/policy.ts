import type { Line } from '@/api/bill'

/** What a bill type decides about its goods lines. */
export interface LinePolicy {
  /** `quantity` of a line with an empty quantity field. */
  emptyQuantity: '' | 0
  /** Prices from these sources are agreed: they are scaled to another unit, never replaced. */
  fixedSources: string[]
  /** Whether a customer's quotation counts. */
  quotation: boolean
  /** A price row's own unit price beats its price × rate. */
  rowUnitPrice: boolean
  /** The last step of every calculation: what the line adds to the bill. */
  finish: (line: Line) => void
}
