import type { Tenant } from '../system/tenants'
import { belongingTo } from '../kit/make'

/** What we have or are owed counts 1, what we owe or have earned -1: the money of a bill adds up to 0. */
const SIDES = {
  receivable: 1,
  otherReceivable: 1,
  prepaid: 1,
  rebate: 1,
  fund: 1,
  /** Taken by an employee, and not handed in yet. */
  collected: 1,
  payable: -1,
  otherPayable: -1,
  marketExpense: -1,
  advance: -1,
  /** Income is posted here as an amount above 0, a cost as one below 0. */
  result: -1,
}

export type MoneyBook = keyof typeof SIDES

/** `taken` is what was shipped, received or returned of a source line, and `takenAmount` its worth. */
export type Book = MoneyBook | 'stock' | 'transit' | 'taken' | 'takenAmount'

/** Without `item` or `batch` it means all of them. */
export interface Place {
  book: Book
  /** A party, an account, a warehouse or a source bill. */
  of: string
  /** An open item by the id of its bill, an order, goods or a source line. */
  item?: string
  /** A production date. */
  batch?: string
}

export interface Posting extends Place {
  /** Yuan or small units. Above 0 the book grows: more debt, more advance, more stock. */
  amount: number
  /** It only reserves. */
  holds?: boolean
  /** It reserves from the time that the bill is saved, until the bill counts. */
  holdsWhileOpen?: boolean
}

/** The bill that has made a posting. */
export interface Source {
  billId: string
  billNo: string
  billCatId: number
  time: string
  summary?: string
  handledBy?: string
  departmentId?: string
}

export interface Entry extends Posting {
  source: Source
}

interface Reading {
  balance: number
  /** What other bills will take away. */
  held: number
  /** The balance less what is held. */
  free: number
}

/** In whole thousandths, so that long sums stay exact. */
export function totalOf(postings: Pick<Posting, 'amount'>[]): number {
  return postings.reduce((sum, { amount }) => sum + Math.round(amount * 1000), 0) / 1000
}

/** What the bill `forBill` has reserved itself counts as free. */
export function readingOf(entries: Entry[], forBill?: string): Reading {
  const counted = entries.filter(({ holds }) => !holds)
  const holds = entries.filter(({ holds, source }) => holds && source.billId !== forBill)
  return { balance: totalOf(counted), held: 0 - totalOf(holds), free: totalOf([...counted, ...holds]) }
}

function requireBalanced({ billNo }: Source, postings: Posting[]): void {
  const money = postings.filter(({ book, holds }) => book in SIDES && !holds)
  const gap = totalOf(money.map(({ book, amount }) => ({ amount: amount * SIDES[book as MoneyBook] })))
  if (gap !== 0)
    throw new Error(`The postings of ${billNo} are off by ${gap}`)
}

function keysOf({ book, of, item }: Place): string[] {
  return [book, `${book}/${of}`, ...item === undefined ? [] : [`${book}/${of}/${item}`]]
}

export class Ledger {
  private byBill = new Map<string, Entry[]>()
  private byPlace = new Map<string, Set<Entry>>()

  /** Entries are never changed, only replaced, so both ledgers can share them. */
  copy({ byBill, byPlace }: Ledger): void {
    this.byBill = new Map(byBill)
    this.byPlace = new Map(Array.from(byPlace, ([key, entries]) => [key, new Set(entries)]))
  }

  /** Replaces what the bill has posted before. */
  post(source: Source, postings: Posting[]): void {
    requireBalanced(source, postings)
    for (const entry of this.madeBy(source.billId))
      keysOf(entry).forEach(key => this.at(key).delete(entry))
    const entries = postings.filter(({ amount }) => amount).map(posting => ({ ...posting, source }))
    this.byBill.set(source.billId, entries)
    for (const entry of entries)
      keysOf(entry).forEach(key => this.at(key).add(entry))
  }

  madeBy(billId: string): Entry[] {
    return this.byBill.get(billId) ?? []
  }

  /** Of one place or of a whole book, holds included. */
  entries(place: Place | Book): Entry[] {
    if (typeof place === 'string')
      return [...this.byPlace.get(place) ?? []]
    const entries = [...this.byPlace.get(keysOf(place).at(-1)!) ?? []]
    return place.batch === undefined ? entries : entries.filter(({ batch }) => batch === place.batch)
  }

  read(place: Place, forBill?: string): Reading {
    return readingOf(this.entries(place), forBill)
  }

  private at(key: string): Set<Entry> {
    const entries = this.byPlace.get(key) ?? new Set()
    this.byPlace.set(key, entries)
    return entries
  }
}

/** Debts, advances, open items and stock are read from here when they are shown, and stored nowhere. */
export const ledgerOf = belongingTo<Tenant, Ledger>(() => new Ledger())
