import type { PaidOnline } from './cancelPayment'
import type { BalanceAnswer, BalanceQuery, PaymentLine } from '@/api/bill'

/** A number in a field. It stays text while it is typed: "1." would lose its point as a number. */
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
  /** Whose bills they are, if not those of the bill's own party. */
  of?: Named
  /** The field of its lines that names the bill, where it isn't the usual one of trade bills. */
  idField?: 'recepayableId'
  /** The bills are those of a dealing unit, which the user chooses first. */
  unit?: {
    /** Where the selector leaves its choice. */
    storageKey: string
    placeholder: string
    /** Asked about a unit that didn't come with the bill's party. */
    prompt?: string
    /** Said when a unit is chosen, but none of its bills. Without this text, that is allowed. */
    unused?: string
  }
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
  /** It is offered only to a party for whom this figure isn't zero. */
  offeredBy?: keyof BalanceAnswer
  compare: 'signed' | 'absolute'
  /** Said when it isn't enough. */
  short: string
}

/** A part of the form that combines several ways of paying. */
export type Section
  = | { is: 'fund', missing: string, unique: boolean, online?: PaidOnline }
    | { is: 'advance', code: number, title: string, balance?: Balance, minus?: true, isSubtracted?: true }
    | { is: 'person', code: number, fields: [id: keyof PaymentLine, name: keyof PaymentLine] }
    | { is: 'offset', offset: Offset }
    | { is: 'erase' }
    | { is: 'deposit', code: number }
    | { is: 'hang', code: number, storageKey: string }

export interface SettlementForm {
  /** One per section, in their order. */
  parts: { rows: PaymentLine[], unit?: Named }[]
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
  sections: Section[]
  /** With `presets` it opens with the amount in it, and closes once that is confirmed. */
  popup: { person?: string, keypad?: true, presets?: true }
  /** What the line above the sections calls their sum, if not "已选金额". Empty: there is no such line. */
  totalLabel?: string
  offsetCompare: 'signed' | 'absolute'
  /** `paymentType` of what stays on account, which the form leaves out. Some types send no such line. */
  restCode?: number
  out: (form: SettlementForm, sections: Section[], total: number) => Out
}

/** What a form comes to. Computed, never stored. */
export interface Settled<Out = PaymentLine[]> {
  total: number
  /** What the sections leave of the amount due; one of them may hang it on a dealing unit. */
  rest: number
  boundText: string
  /** In the order of the screen; none when all is well. A field is named by its row and what it holds, as "0.amount". */
  errors: { section: number, field: string, text: string }[]
  /** What is paid, as the type of bill sends it; without what stays on account. */
  out: Out
}
