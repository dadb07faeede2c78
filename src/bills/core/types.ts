import type { GoodsChoice } from '../choosing/choice'
import type { LineEditing } from '../line-editor/editing'
import type { LinePolicy } from '../lines/policy'
import type { CardSpec, Named, SettlementSpec } from '../settlement/types'
import type { Permissions } from './permissions'
import type { Bill, Line, Num, Payment, Shipper } from '@/api/bill'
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
  /** Shown in place of a value, with the share of each. */
  shippers?: Shipper[]
}

/** A field of the header that the source of a bill may have settled; "delivery" is who drives and who carries. */
export type SettledField = 'customer' | 'warehouse' | 'handledBy' | 'deliveryMethod' | 'delivery'

/** Where a bill is looked at or changed. */
export interface Place {
  page: 'add' | 'detail' | 'edit'
  /** The bill has been entered just before. */
  isAdd?: boolean
}

export interface BillButton {
  id: number
  text: string
  icon: string
  /** The right that offers the button; without one it is always offered. */
  perm?: string
  /** The action behind the category's base address. */
  subUrl?: string
  /** Sent with a save that the button causes. */
  actionKind?: number
  /** Stands in the menu of the title bar. */
  more?: true
}

/** What the bottom of a saved bill's pages offers: one step forward, and a few beside it. */
export interface BillBar {
  main?: BillButton
  sub: BillButton[]
}

/** What can be added to a saved bill. */
export interface Additions {
  goods: boolean
  /** Goods that the server knows to go with others. */
  related: boolean
  copies: boolean
}

/** What the settlement page has come to. */
export interface Settlement extends Payment {
  receivableAmount: number
}

/** What only the settlement page of a bill type needs to know. */
export interface SettlementPageSpec {
  form: SettlementSpec
  /** What is left to pay is called. */
  rest: string
  party: (bill: Bill) => Named
  /** Days that the party has to pay what stays on account. */
  period: (bill: Bill) => Promise<number | undefined>
  savePayments: (payment: Payment, actionKind: number, ignoreError: boolean) => Promise<Pick<Bill, 'billPayment'>>
  /** For a bill that a delivery brings forth: it is approved at once. */
  saveForDelivery: (bill: Bill, ignoreError: boolean) => Promise<unknown>
}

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
    /** Another customer or supplier for a saved bill. */
    partyChange: string
    warehouse: string
    /** A line on its way to its editor. */
    line: string
    lineSetup: string
    goodsSetup: string
    goodsFilter: string
    flavours: string
    /** Quantities that are typed for the new bill and not yet on it. */
    typed: string
  }
  events: {
    listRefresh: string
    settled: string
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
    lineSetup: string
    flavours: string
    add: string
    edit: string
    detail: string
    /** A line of a saved bill, to be read. */
    lineView: string
    settlement: string
  }
  texts: {
    draftPrompt: string
    customerPrompt: string
  }
  choice: GoodsChoice
  line: LinePolicy
  editing: LineEditing
  /** Whether a line must say why it comes back. */
  needsReason: (line: Line) => boolean
  amounts: (bill: Bill) => Amounts
  sums: (bill: Bill) => Sum[]
  facts: (bill: Bill) => Fact[]
  /** What nobody may change any more in the header of that bill. */
  settled: (bill: Bill, place: Place) => SettledField[]
  additions: (bill: Bill) => Additions
  /** Whether the bill is paid for on its own, and this is the place to see how. */
  showsSettlement: (bill: Bill, place: Place) => boolean
  bar: (bill: Bill, permissions: Permissions, place: Place) => BillBar
  menu: (bill: Bill, permissions: Permissions, place: Place) => BillButton[]
  /** Asked before the button does what it says. */
  question: (button: BillButton, bill: Bill) => string
  settle?: SettlementPageSpec
  /** How the pages of a saved bill sum up its payments. */
  card?: CardSpec
}
