import type { BatchQuantity, Line } from '@/api/billModel'
import type { UnitEntry } from '@/api/goods'
import type { HandOver } from '@/composables/useHandOver'

/** What the batch page is to do. */
export interface BatchRequest {
  /** Some lines carry the units of their goods themselves. */
  good: Line & { unitList?: UnitEntry[], isPackingRation?: boolean }
  /** True: the page only shows the batches of a saved line. */
  showDetail: boolean
  /** Goods come in: their batches are entered, not chosen from stock. */
  stockIn: boolean
  /** How the addresses of the requests about batches begin, such as "/bill/sale". */
  baseUrl: string
  /** The batches must make up the whole quantity of the line. */
  isSumQuantity: boolean
  /** The only batches that may be entered, each with its largest quantity; empty for any. */
  validateData: BatchQuantity[]
}

/** What is taken of each batch, and the sum in big, middle and small units as text. */
export interface ChosenBatches {
  batches: BatchQuantity[]
  total: string
}

/** The page only answers: its opener closes it. */
export const BATCH_PAGE: HandOver<BatchRequest, ChosenBatches> = { page: '/pages/components/batch-select/index', key: 'batchSelect', event: 'batchSelectCb', isPrivate: true }
