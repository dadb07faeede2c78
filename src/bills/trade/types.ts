import type { PricedParty } from '../lines/price'
import type { LineRules } from '../lines/rules'
import type { Named } from '../settlement/types'
import type { Bill, BillApi, Line, Payment } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import type { PlainNews } from '@/common/utils/news'
import type { HandOver } from '@/composables/useHandOver'

/** A customer or a supplier. */
export interface PartyRecord extends Named, PricedParty {}

/** The customers or the suppliers of a type of bill. */
export interface Party<P extends PartyRecord = PartyRecord> {
  noun: string
  /** The side on which earlier prices are looked up. */
  history: 'sale' | 'purchase'
  of: (bill: Partial<Bill>) => Named
  /** How a header names that party. */
  fields: (party: Named) => Partial<Bill>
  load: (id: string) => Promise<P>
}

/** What the settlement page sends, or hands back to the page that opened it. */
export interface Settlement extends Payment {
  receivableAmount: number
  /** Set if the stored bill can't be changed any more: a new bill with what was added since. The other fields don't count then. */
  begunAnew?: Bill
}

/** Spelt exactly like this: selector pages, other bills and the phones in the field rely on them. */
export interface Names {
  keys: {
    /** The new bill in progress. */
    add: string
    /** A saved bill on its way to another page. */
    data: string
    party: string
    /** Another customer or supplier for a saved bill. */
    partyChange: string
    warehouse: string
    /** What else belongs to the new bill, and goes when it is saved. */
    others?: string[]
  }
  pages: {
    /** The chosen goods of a new bill. */
    goodsList: string
    add: string
    edit: string
    detail: string
    /** A line of a saved bill, to be read. */
    lineView: string
  }
  /** Told whenever a bill has changed. */
  listRefresh: PlainNews
  /** The page where goods are chosen: for the new bill, or with `isEdit=true` for the saved one that it gets under `keys.data`. */
  goods: HandOver<Bill, Line[]>
  line: HandOver<Line, Line[]>
  settlement: HandOver<Bill, Settlement>
  /** The quantities that are typed for the new bill and not yet on it. */
  typedKey: string
}

/**
 * A type of bill with a party and priced lines: what all of its pages must agree on. What fewer than
 * three features read belongs into their own declarations.
 */
export interface Trade<P extends PartyRecord = PartyRecord> {
  cat: BillCat
  names: Names
  api: BillApi
  party: Party<P>
  lines: LineRules
  /** `due` is the total without the odd amount that is let off. */
  amounts: (bill: Bill) => { total: number, due: number }
  /** What a save sends, with the amount due. */
  body: (bill: Bill) => Bill
  /** The part of `body` that the user can enter, if a save sends more than that. */
  entered?: (bill: Bill) => Bill
  /** Brings a bill of the server into the form in which it is entered and sent. Missing lists are filled in anyway. */
  loaded?: (bill: Bill) => Bill
  /** The category whose templates print the bill, where it isn't the bill's own. */
  printCat?: (bill: Bill) => number
}

/** A page on which a trade bill is changed, as its gates and the composables that are added to it see it. */
export interface TradePage<P extends PartyRecord = PartyRecord> {
  trade: Trade<P>
  bill: Bill
  setLines: (lines: Line[]) => void
  /** Opens the line's editor. */
  openLine: (line: Line) => void
  /** Opens the page where goods are chosen for the bill. */
  addGoods: () => void
  /** Opens the page where these lines get their reasons. */
  askReasons: (lines: Line[]) => void
  back: () => void
}

/** Says whether the user may go on, and tells him if not. */
export type Gate<P extends PartyRecord = PartyRecord> = (page: TradePage<P>) => boolean | Promise<boolean>
