import type { Line } from '@/api/bill'

/** What a bill type calls the figures of its lines. */
export interface LineWords {
  quantity: string
  /** What the line adds to the bill. */
  amount: string
  /** How much is allowed by the document that the line was taken from. */
  limit?: string
  /** Label for how many of one unit make another. Without it, that stands beside the stock. */
  conversion?: string
  price?: (line: Line) => string
}

/** Opens the popups that stand on the page and serve all rows. */
export interface RowPickers {
  type: () => void
  unit: (isGift?: boolean) => void
  price: () => void
  assist: () => void
  reason: () => void
  date: (isGift?: boolean) => void
}
