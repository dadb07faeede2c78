import type { Permissions } from '../core/permissions'
import type { BalanceAnswer, BalanceQuery, Bill, PaymentLine } from '@/api/bill'
import type { BusiSetup } from '@/common/types'

/** As typed: the keyboard needs its text back. */
export type Typed = string | number | null | undefined

export interface Named { id: string, name: string }

/** Bills of another kind that take the place of money. */
export interface Offset {
  /** `paymentType` of the payment lines that it gives. */
  code: number
  title: string
  kind: 1 | 2 | 3 | 4 | 5
  /** 1 customer, 2 supplier, 3 other company. */
  party: 1 | 2 | 3
  cat: number
}

/** A way of paying the whole amount at one stroke. */
export interface Tile {
  text: string
  icon: string
  /** `paymentType` of its line. */
  code: number
  opens: 'account' | 'amount' | 'offset'
  /** 0 cash accounts, 1 bank accounts. */
  kind?: 0 | 1
  online?: true
  offset?: Offset
}

/** Money that was paid in advance, and can pay bills. */
export interface Balance {
  load: (of: Pick<BalanceQuery, 'billId' | 'comegoId'>) => Promise<BalanceAnswer | null | undefined>
  usable: keyof BalanceAnswer
  compare: 'signed' | 'absolute'
  /** Said when it isn't enough. */
  short: string
}

/** A part of the form that combines several ways of paying. */
export type Section
  = | { is: 'fund', missing: string, unique: boolean, cancelRight?: string }
    | { is: 'advance', code: number, title: string, balance?: Balance, minus?: true }
    | { is: 'person', code: number, fields: [id: keyof PaymentLine, name: keyof PaymentLine] }
    | { is: 'offset', offset: Offset }
    | { is: 'erase' }

export interface SettlementForm {
  /** One per section, in their order. */
  parts: { rows: PaymentLine[] }[]
  /** Stored lines that no section shows. */
  carried: PaymentLine[]
}

/** How a type of bill is settled. */
export interface SettlementSpec<Out = PaymentLine[]> {
  /** What the amount is called: "应收金额". */
  word: string
  bound: 'both' | 'above' | 'none'
  boundBlocks: boolean
  tiles: Tile[]
  sections: (bill: Bill) => Section[]
  popup: { person: string, keypad?: true }
  offsetCompare: 'signed' | 'absolute'
  /** `paymentType` of what stays on account, which the form leaves out. */
  restCode: number
  out: (form: SettlementForm, sections: Section[], total: number) => Out
}

/** What a form comes to. Computed, never stored. */
export interface Settled<Out = PaymentLine[]> {
  total: number
  boundText: string
  /** In the order of the screen; none when all is well. A field is named by its row and what it holds, as "0.amount". */
  errors: { section: number, field: string, text: string }[]
  /** Without what stays on account. */
  out: Out
}

/** The summary of what was paid, on the pages of a bill. */
export interface CardSpec {
  /** What stays on account, unless the card tells only what was paid. */
  rest?: { label: string, due: (bill: Bill) => number }
  /** `paymentType` of the line that says so; the card works it out itself. */
  restCode: number
  /** By `paymentType`, the mark of a line and what it is called. */
  names: Record<number, [tag: string, name: string | ((line: PaymentLine) => string | undefined)] | undefined>
  /** The mark of any other line. */
  otherTag: string
  /** Types whose lines are one row, which unfolds into their bills. */
  groups: number[]
  /** Who may call off an online payment; without it, the bill is never paid online. */
  cancelRight?: string
  /** Whether the user can go and settle the bill. */
  button?: (card: { bill: Bill, editable: boolean, strict: boolean, isAdd: boolean, rights: Permissions, setup: BusiSetup | undefined }) => boolean
}
