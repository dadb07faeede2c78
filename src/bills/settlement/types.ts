import type { PaidOnline } from './cancelPayment'
import type { BalanceAnswer, BalanceQuery, PaymentLine } from '@/api/bill'

/** A number in a field. It stays text while it is typed: "1." would lose its point as a number. */
export type Typed = string | number | null | undefined

export interface Named { id: string, name: string }

/** A way to pay a bill with other open bills instead of money. */
export interface Offset {
  /** `paymentType` of the payment lines for these bills. */
  code: number
  title: string
  kind: 1 | 2 | 3 | 4 | 5
  /** 1 customer, 2 supplier, 3 other company. */
  party: 1 | 2 | 3
  cat: number
  /** The party whose open bills are used, if it isn't the party of the bill that is paid. */
  of?: Named
  /** The field in which a payment line names the open bill. Left out for trade bills, where it follows from `kind`. */
  idField?: 'recepayableId'
  /** The bills are those of a dealing unit, which the user chooses first. */
  unit?: {
    /** Where the selector leaves its choice. */
    storageKey: string
    placeholder: string
    /** Asked when the user chooses a unit that the bill's party didn't introduce. */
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
  /** With `presets`, the popup opens with the amount filled in, and closes as soon as the user confirms. */
  popup: { person?: string, keypad?: true, presets?: true }
  /** What the line above the sections calls their sum, if not "已选金额". Empty: there is no such line. */
  totalLabel?: string
  offsetCompare: 'signed' | 'absolute'
  /** `paymentType` of the line for the unpaid rest, which the form leaves out. Some types of bills have no such line. */
  restCode?: number
  out: (form: SettlementForm, sections: Section[], total: number) => Out
}

/** What a form comes to. Computed, never stored. */
export interface Settled<Out = PaymentLine[]> {
  total: number
  /** What is left of the amount due. With a "hang" section, the company owes it to a dealing unit. */
  rest: number
  boundText: string
  /** In the order of the screen; none when all is well. A field is named by its row and what it holds, as "0.amount". */
  errors: { section: number, field: string, text: string }[]
  /** The payments, in the form in which this type of bill sends them. A line of `restCode` isn't among them. */
  out: Out
}
