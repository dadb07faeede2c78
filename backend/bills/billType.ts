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
  /** The states in which a bill allows the action; all of them when left out. */
  from?: number[]
  /** What the action sets on the bill. The app asks for the action under a path that ends in its key in `actions`, or by its code in a save. */
  changes?: Partial<B>
  /** The action has no path of its own: its code comes with a save, or it is asked for under the path of another type. */
  hasNoPath?: boolean
  /** A step towards the bill's effect runs its checks; a step back doesn't. */
  isChecked?: boolean
  /** Allowed even while a delivery holds the bill. */
  isHarmless?: boolean
  /** The code of another action, which is allowed wherever this one is. */
  standsFor?: number
  /** The screens that show the action's button; all of them when left out. */
  screens?: Screen[]
  isOffered?: (bill: B, caller: Caller) => boolean
}

/** How far an action takes a bill. The tenant's setup has rules of its own for each stage. */
export type Stage = 'save' | 'approve' | 'effect'

export interface Step<B extends Stored = StoredBill> {
  tenant: Tenant
  stage: Stage
  /** The bill as it is stored now; missing for a new one. */
  known?: B
  /** What the app has sent, when the bill is being saved. */
  sent?: Partial<B>
}

/** Looks at a bill as it would be after the action. Throws a `Refusal` for a wrong bill, and returns findings on a doubtful one. */
export type Check<B extends Stored = StoredBill> = (bill: B, step: Step<B>) => Finding[] | void

/** What a type does, and what a later area can add to it. */
interface Rules<B extends Stored = StoredBill> {
  checks?: Check<B>[]
  /** Says why an action that is granted can't be done now, if so. */
  objection?: (bill: B, code: number, tenant: Tenant) => string | undefined
  /** What the bill books in the ledger when it counts. */
  postings?: (bill: B, tenant: Tenant) => Posting[]
  /** Runs after every booking of the bill, and updates other bills that depend on it. */
  follow?: (bill: B, tenant: Tenant) => void
  /** Figures that are read whenever the bill is shown or filtered, in lists too. */
  shown?: (bill: B, tenant: Tenant) => B
  /** What only the pages of the bill need. */
  detail?: (bill: B, c: Context<Session>) => B
  /** The filters of its list, beyond those of every bill. */
  filters?: (tenant: Tenant) => Record<string, Filter<B>>
}

export interface BillType<B extends Stored = StoredBill> extends Rules<B> {
  cat: BillCat
  /** What the numbers of its bills begin with. */
  prefix: string
  /** The usual calls that the type has, besides the detail of one bill and the actions: only those that the business back end has too. */
  calls: readonly Call[]
  /** The fields that `create`, `save` and the rows of the list answer. When left out, `save` answers the id, and the others the whole header. */
  answers?: { [call in 'create' | 'save' | 'list']?: readonly (keyof StoredBill)[] }
  /** What a bill does to the ledger in each state. Where it `holds`, it only reserves what it will use. */
  states: Record<number, 'idle' | 'holds' | 'counts'>
  /** Where they differ from the dictionary's. */
  stateNames?: Record<number, string>
  /** The states in which a bill is on somebody's to-do list, each with its name there. */
  waiting?: Record<number, string>
  /** By the end of their path. */
  actions: Record<string, Action<B>>
  /** What a new bill has beyond id, number, time and handler. */
  start?: (caller: Caller) => Partial<B>
  /** Works out names and sums. */
  complete: (bill: B, tenant: Tenant) => B
  /** Fills in a line, priced for the customer or supplier. A type without this has no goods. */
  line?: (tenant: Tenant, wanted: WantedLine, partyId?: string) => Line
  /** The bill as a list shows, filters and sums it, if that differs from its own pages: in a list, a return counts below 0. */
  listed?: (bill: B) => B
  /** Runs before the other checks, and alone when only the payments are saved. */
  checkPayments?: Check<B>
  /** What a copy takes over. */
  copy?: (bill: B) => Partial<B>
  /** The fields in which the reversal differs from its bill. Its postings are always those of the bill, the other way round. */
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
