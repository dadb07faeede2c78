import type { BatchQuantity, Line } from '@/api/billModel'
import type { UnitEntry } from '@/api/goods'

/** What the batch page is to do, handed over through the storage. */
export interface BatchRequest {
  /** Some lines carry the units of their goods themselves. */
  good: Line & { unitList?: UnitEntry[], isPackingRation?: boolean }
  /** Only shows what a saved line was booked on. */
  showDetail: boolean
  /** Goods come in: their batches are entered, not chosen from stock. */
  stockIn: boolean
  /** Where the requests of the bill's kind begin. */
  baseUrl: string
  /** The batches must make up the whole quantity of the line. */
  isSumQuantity: boolean
  /** The only batches that may be entered, each with its largest quantity; empty for any. */
  validateData: BatchQuantity[]
}

export const BATCH_REQUEST = 'batchSelect'
export const BATCH_ANSWER = 'batchSelectCb'
