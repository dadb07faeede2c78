import type { GoodsChoice } from './flow/goodsSelect/choice'
import type { LinePolicy } from './lines/policy'
import type { Bill, Line, Num } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'

/** What a bill comes to. */
export interface Amounts {
  goods: number
  /** Goods that come back, a negative amount. */
  returned: number
  fees: number
  total: number
  /** The total without the odd amount that is let off. */
  due: number
}

/** A row of the sums below a bill's header. */
export interface Sum {
  /** A page lets the user edit fees and the odd amount. */
  is: 'plain' | 'returned' | 'fees' | 'odd' | 'due'
  label: string
  amount: Num
}

/** A row of a saved bill's header. */
export interface Fact {
  label: string
  value?: Num
  /** A long text that is worth its lines. */
  isWhole?: boolean
}

/** A field of the header that the source of a bill may have settled. */
export type SettledField = 'handledBy' | 'deliveryMethod'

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
    /** Quantities that are typed for the new bill and not yet on it. */
    typed: string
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
  choice: GoodsChoice
  line: LinePolicy
  /** Whether a line must say why it comes back. */
  needsReason: (line: Line) => boolean
  amounts: (bill: Bill) => Amounts
  sums: (bill: Bill) => Sum[]
  facts: (bill: Bill) => Fact[]
  /** What nobody may change any more in the header of that bill. */
  settled: (bill: Bill) => SettledField[]
}
