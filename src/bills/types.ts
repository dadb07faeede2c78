import type { LinePolicy } from './lines/policy'
import type { Bill, Line } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'

/**
 * What a bill type is. The pages and their behaviour are shared: a page file names its kind, a
 * composable of `flow/` and a view of `components/`. A kind grows by what a page of it needs.
 */
export interface BillKind {
  cat: BillCat
  /** Exact names: selector pages, other bills and the mine tab rely on them. */
  keys: {
    /** The new bill in progress. */
    add: string
    /** A saved bill on its way to another page. */
    data: string
    party: string
    warehouse: string
    /** A line on its way to its editor. */
    line: string
    goodsSetup: string
    goodsFilter: string
    flavours: string
  }
  events: {
    listRefresh: string
    goodsFilter: string
    goodsAdded: string
    lineEdited: string
    flavoursAdded: string
  }
  pages: {
    goodsSelect: string
    goodsFilter: string
    goodsSelectSetup: string
    goodsList: string
    lineEditor: string
    flavours: string
    add: string
    detail: string
    settlement: string
  }
  texts: {
    draftPrompt: string
    customerPrompt: string
  }
  line: LinePolicy
  /** Whether a line must say why it comes back. */
  needsReason: (line: Line) => boolean
  /** Fields of the header that a bill's source has fixed. */
  isSourceFixed: (bill: Bill) => boolean
}
