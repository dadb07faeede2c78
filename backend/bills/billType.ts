import type { Context } from 'hono'
import type { Finding } from '../kit/envelope'
import type { Filter } from '../kit/records'
import type { Posting } from '../ledger/ledger'
import type { Right } from '../system/rights'
import type { Caller, Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { Bill, Line, SaleBillRow, SaleOrder, WantedLine } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'

/** A bill of any type, with what the server works out for its header. One without goods has no lines. */
export interface StoredBill extends Bill, Partial<Omit<SaleOrder, keyof Bill>>, Partial<Omit<SaleBillRow, keyof Bill>> {
  /** What nobody has paid yet. */
  openAmount?: number
  /** When it was saved the last time. */
  updateTime?: string
  /** The bill that this one takes back. */
  reverses?: string
}

export type Stored = Omit<StoredBill, 'billDetail'>

/** The usual calls, each under the path of its type: see `routes.ts`. */
export const CALLS = ['list', 'write', 'copy', 'pay', 'balance', 'complete', 'stock', 'costs', 'batches', 'print'] as const
export type Call = typeof CALLS[number]

export type Screen = 'tbList' | 'tbListRow' | 'tbView' | 'tbEdit' | 'tbAdd'

export interface Action<B extends Stored = StoredBill> {
  code: number
  name: string
  right: Right
  /** The states in which a bill allows it; all of them, if that isn't said. */
  from?: number[]
  /** An action that changes a bill is answered under its key, and can come with a saving too. */
  changes?: Partial<B>
  /** It only comes with a saving, or is asked for under the path of another type. */
  hasNoPath?: boolean
  /** A step towards the bill's effect runs its checks; a step back doesn't. */
  isChecked?: boolean
  /** Open even while a delivery holds the bill. */
  isHarmless?: boolean
  /** Whoever is granted this action may send that code. */
  standsFor?: number
  /** Where its button is; everywhere, if that isn't said. */
  screens?: Screen[]
  isOffered?: (bill: B, caller: Caller) => boolean
}

/** What an action does to a bill: each has rules of its own in the tenant's setup. */
export type Stage = 'save' | 'approve' | 'effect'

export interface Step<B extends Stored = StoredBill> {
  tenant: Tenant
  stage: Stage
  /** As it is stored now. */
  known?: B
  /** What the app has sent, when the bill is being saved. */
  sent?: Partial<B>
}

/** Looks at a bill as it would be. It throws a `Refusal` for a bill that is wrong, and answers what only speaks against it. */
export type Check<B extends Stored = StoredBill> = (bill: B, step: Step<B>) => Finding[] | void

/** What a type does, and what a later area can add to it. */
interface Rules<B extends Stored = StoredBill> {
  checks?: Check<B>[]
  /** Says why an action that is granted can't be done now, if so. */
  objection?: (bill: B, code: number, tenant: Tenant) => string | undefined
  /** What the bill does when it counts. */
  postings?: (bill: B, tenant: Tenant) => Posting[]
  /** After every booking: books anew what depends on the bill. */
  follow?: (bill: B, tenant: Tenant) => void
  /** Figures that are read whenever the bill is shown or filtered, in lists too. */
  shown?: (bill: B, tenant: Tenant) => B
  /** What only the pages of the bill need. */
  detail?: (bill: B, c: Context<Session>) => B
  /** Of its list, beyond those of every bill. */
  filters?: (tenant: Tenant) => Record<string, Filter<B>>
}

export interface BillType<B extends Stored = StoredBill> extends Rules<B> {
  cat: BillCat
  /** Of its numbers. */
  prefix: string
  /** What can be asked under its path, besides one bill and its actions: no more than the business back end answers. */
  calls: readonly Call[]
  /** What the answers to `create` and `save`, and the rows of the list, tell of a bill: all of it, and of a saved one the id, when left out. */
  answers?: { [call in 'create' | 'save' | 'list']?: readonly (keyof StoredBill)[] }
  /** A bill that holds only reserves what it will use. */
  states: Record<number, 'idle' | 'holds' | 'counts'>
  /** Where they differ from the dictionary's. */
  stateNames?: Record<number, string>
  /** The states in which a bill is on somebody's to-do list, as that names them. */
  waiting?: Record<number, string>
  /** By the end of their path. */
  actions: Record<string, Action<B>>
  /** What a new bill has beyond id, number, time and handler. */
  start?: (caller: Caller) => Partial<B>
  /** Works out names and sums. */
  complete: (bill: B, tenant: Tenant) => B
  /** Makes it a bill of goods: fills in a line, priced for the customer or supplier. */
  line?: (tenant: Tenant, wanted: WantedLine, partyId?: string) => Line
  /** How a list shows, filters and sums it, where its pages tell it otherwise. */
  listed?: (bill: B) => B
  /** Runs before the other checks, and alone when only the payments are saved. */
  checkPayments?: Check<B>
  /** What a copy takes over. */
  copy?: (bill: B) => Partial<B>
  /** Where the counter-bill of a reversal differs. Its postings are always those of the bill, the other way round. */
  reverse?: (bill: B, tenant: Tenant) => Partial<B>
  list?: {
    /** When it shows bills of other types too. */
    cats?: number[]
    sorts?: Record<string, (bill: B) => string | number | undefined>
    totals?: (found: B[]) => Record<string, unknown>
  }
}

/** Lets a type with fields of its own stand among the others. Only its own bills are ever handed to it. */
export function billType<B extends Stored>(type: BillType<B>): BillType {
  return type as unknown as BillType
}

/** What an area adds to bill types of the areas before it. */
export interface Amendment extends Rules {
  cats: number[]
}
