import type { TradeActionKind } from '../../core/actions'
import type { Rest } from '../../core/versions'
import type { BillKey } from '@/api/bill'
import type { MoneyBill, MoneyFilter, MoneyPage } from '@/api/moneyModel'
import type { BillCat } from '@/common/config/bills'
import type { PlainNews } from '@/common/utils/news'
import type { PageQuery } from '@/common/utils/request'
import { uniq } from 'es-toolkit'

interface MoneyApi<B> {
  doAction: (bills: BillKey[], action: TradeActionKind, ignoreError: boolean) => Promise<unknown>
  getByid: (query: { id: string }) => Promise<B | null>
  create: () => Promise<B>
  copy?: (bill: BillKey) => Promise<B>
  /** An empty answer means that nothing was saved. */
  save: (bill: B, ignoreError: boolean, tradeActionKind: number) => Promise<unknown>
  getList: (query: PageQuery<MoneyFilter>) => Promise<MoneyPage<B>>
}

/** A type of bill that only moves money: what all of its pages must agree on. */
export interface MoneyType<B extends MoneyBill> {
  cat: BillCat
  api: MoneyApi<B>
  /** Where its bills are parked. */
  baseUrl: string
  /** As the page stack names them, without a leading slash. */
  routes: { list: string, info: string, edit: string }
  /** Its lists and its detail pages load again when they hear these. */
  events: { list: PlainNews, info: PlainNews }
  /** Where a new bill is kept until it is saved, if it is entered on one page. */
  draftKey?: string
  /** What a save sends. The bill has changed when a save would send something else. */
  body: (bill: B) => B
  /** Turns a bill of the server into the form in which it is entered, where the two differ. */
  loaded?: (bill: B) => B
  /** Whose bill it is. A new bill that has the id of a stored one, but another party, is a bill of its own and no correction. */
  partyOf: (bill: B) => string | undefined
  /** What was typed since the save and needs a new bill; undefined when the typed bill only corrects the stored one. */
  restOf: (stored: B, typed: B) => Rest<B> | undefined
  /** How long a toast is shown before the next page opens, in milliseconds. */
  pause: number
}

export function keyOf({ id, billId = id, billNo }: MoneyBill): BillKey {
  return { billId, billNo }
}

/** What all pages that show the bill hear. */
export const changeEvents = ({ events }: Pick<MoneyType<MoneyBill>, 'events'>) => uniq([events.list, events.info])

/** Adds these actions to those that the server has granted on that screen. */
export function withGrants<B extends MoneyBill>(bill: B, screen: string, codes: number[]): B {
  return withOnlyGrants(bill, screen, uniq([...bill.tblActions?.[screen] ?? [], ...codes]))
}

export function withOnlyGrants<B extends MoneyBill>(bill: B, screen: string, codes: number[]): B {
  return { ...bill, tblActions: { ...bill.tblActions, [screen]: codes } }
}

/** The address of the editor for a copy of `source`, or for a new bill. */
export function editorUrl({ routes }: Pick<MoneyType<MoneyBill>, 'routes'>, source?: MoneyBill): string {
  const attached = encodeURIComponent(JSON.stringify(source ? { type: 'copy', billNo: source.billNo } : { type: 'add' }))
  return `/${routes.edit}?${source ? `id=${keyOf(source).billId}&` : ''}originUrl=${routes.info}&attachData=${attached}`
}
