import type { Standing } from './actions'
import type { BillCat } from '@/common/config/bills'
import { cloneDeep, omit, pickBy } from 'es-toolkit'
import { toRaw } from 'vue'
import { contentOf, isAsSent } from '@/common/utils/content'
import { STATES } from './actions'

// One bill in two versions: as the server has it, and as it is typed on this phone.

/** What was typed but can't go into the stored bill, so that it needs a new one. */
export interface Rest<B> {
  /** Names the rest in a question, as HTML: "3种商品". */
  words: string
  /** The typed bill, without what the stored one already has. */
  bill: B
  /** Whether all of the typed bill goes onto the new one, and not only some lines. */
  isAll: boolean
}

/** What a type of bill declares, so that the server's version of a bill and the typed one can be compared and brought together. */
export interface Versions<B> {
  cat: BillCat
  read: (id: string) => Promise<B | null | undefined>
  create: () => Promise<Partial<B>>
  /** What a save sends, or as much of it as can be changed. Two versions count as the same if this is the same. */
  body: (bill: B) => object
  /** `body` is only a part of the bill, such as its payments. If the server has that part, it may still lack the rest. */
  isPart?: boolean
  /** Fields for which a draft doesn't count: the server works them out, or they are entered on another page. */
  apart?: readonly string[]
  /** Whether the typed bill is another one than the stored bill, although both have the same id. */
  sharesOnlyId?: (stored: B, typed: B) => boolean
  /** What the typed bill has beyond corrections of the stored one, such as new lines. */
  added: (stored: B, typed: B) => Rest<B> | undefined
  /** Fields that aren't copied onto a new bill for these additions: they concern the first bill alone. */
  ownOnly?: readonly string[]
  /** Gives the lines of a new bill ids of their own: no two bills may have a line with the same id. */
  renewed?: (bill: B) => Promise<B>
}

const isIn = (...states: { code: number }[]) => ({ billState }: Standing) => states.some(({ code }) => Number(billState) === code)

/** Whether a bill was never saved, as far as the phone knows. */
export const isNew = ({ billState }: Standing) => billState === undefined || isIn(STATES.DRAFT)({ billState })

/** Whether a stored bill can still be changed like one that was never sent. */
export const isOpen = isIn(STATES.SAVED)

const STEPS = ['create', 'update', 'valid', 'red', 'cancel', 'commit', 'examine']

/** Fields that nobody types, as the server fills them in: states, balances that can pay the bill, and who did each step when. */
const OF_SERVER = new Set([
  ['id', 'billId', 'billCatId', 'billState', 'billStateName', 'verifyState', 'overStatus', 'dispatchState', 'billPayState', 'billPayStateName', 'tblActions'],
  ['commonAdvanceReceiptsBalance', 'commonAdvanceReceiptsLock', 'commonAdvanceReceiptsAmount', 'advanceReceiptsBalance'],
  ['prepaidBalance', 'prepaidLockAmount', 'prepaidAmount', 'receivableAvailableAmount', 'preferentialAvailableAmount'],
  STEPS.flatMap(step => [`${step}Name`, `${step}Time`]),
].flat())

/** Fields with the sum of one kind of payment each: the server works them out. */
const WORKED_OUT = /^payment.+Amount$/

/** Left empty, they are filled in by the server. */
const FILLED_IN = new Set(['billNo', 'businessTime'])

const isOfServer = (name: string, value: unknown) => OF_SERVER.has(name) || WORKED_OUT.test(name) || (!value && FILLED_IN.has(name))

/** Whether a save would send the same for both versions. The fields in `apart` aren't compared. */
export function isSameBill<B>({ body }: Pick<Versions<B>, 'body'>, stored: B, typed: B, apart: readonly string[] = []): boolean {
  const isEntered = (value: unknown, name: string) => !apart.includes(name) && !isOfServer(name, value)
  return isAsSent(body(stored), pickBy(body(toRaw(typed)) as Record<string, unknown>, isEntered))
}

/** A fingerprint of what the user has entered on a bill, to tell whether it has changed. */
export function contentOfBill<B>({ body, apart = [] }: Pick<Versions<B>, 'body' | 'apart'>, bill: B): string {
  return contentOf(omit(body(toRaw(bill)) as Record<string, unknown>, [...apart]))
}

/**
 * The server's version, with all that was typed on this phone. A field that means the same in both stays as
 * the server writes it. The fields in `without` aren't taken over.
 */
export function withTyped<B extends object>({ body }: Pick<Versions<B>, 'body'>, bill: B, typed: B, without: readonly PropertyKey[] = []): B {
  const [known, sent] = [bill, typed].map(side => body(side) as Record<string, unknown>)
  const isTyped = (value: unknown, name: string) => value !== undefined && !without.includes(name) && !isOfServer(name, value)
    && ((bill[name as keyof B] ?? '') === '' || !(name in sent ? isAsSent(known[name], sent[name]) : isAsSent(bill[name as keyof B], value)))
  return cloneDeep({ ...bill, ...pickBy(toRaw(typed) as Record<string, unknown>, isTyped) })
}

/** The server's version, with what was typed in a draft. The fields in `apart` stay as the server has them. */
export function withDraft<B extends object>(versions: Pick<Versions<B>, 'body' | 'apart'>, stored: B, typed: B): B {
  return withTyped(versions, stored, typed, versions.apart)
}

/** Whether the stored bill is an earlier one that only has the same id: the typed one must not replace it. */
export const isAnother = <B extends Standing>({ sharesOnlyId }: Pick<Versions<B>, 'sharesOnlyId'>, stored: B, typed: B) => isNew(typed) && Boolean(sharesOnlyId?.(stored, typed))

/** What was typed and needs a new bill; nothing as long as a save can correct the stored one. */
export function restOf<B extends Standing>(versions: Pick<Versions<B>, 'sharesOnlyId' | 'added'>, stored: B, typed: B): Rest<B> | undefined {
  return isOpen(stored) && !isAnother(versions, stored, typed) ? undefined : versions.added(stored, typed)
}

/** Makes a new bill for the rest, with the header of the typed bill, but without its number and the fields in `ownOnly`. */
export async function beginFor<B extends object>({ body, create, renewed = async bill => bill, ownOnly = [] }: Versions<B>, { bill }: Rest<B>): Promise<B> {
  const created = { billState: STATES.DRAFT.code, ...await create() } as B
  return withTyped({ body }, created, await renewed(bill), ['billNo', ...ownOnly])
}

interface Lined<L> { billDetail?: L[] }

/** The lines that the server hasn't got. */
export function addedTo<L extends { id: string }>(stored: Lined<L>, { billDetail = [] }: Lined<L>): L[] {
  const storedIds = new Set(stored.billDetail?.map(({ id }) => id))
  return billDetail.filter(({ id }) => !storedIds.has(id))
}

/** These lines of a typed bill, as the rest that needs a new bill; nothing when there are no lines. */
export function restWith<L, B extends { billDetail: L[] }>(bill: B, billDetail: B['billDetail']): Rest<B> | undefined {
  const isAll = billDetail.length === bill.billDetail.length
  return billDetail.length ? { words: `${billDetail.length}种商品`, bill: { ...toRaw(bill), billDetail }, isAll } : undefined
}

/** For `added`: every line that the server lacks needs a new bill. */
export const linesSince = <L extends { id: string }, B extends { billDetail: L[] }>(stored: B, typed: B) => restWith(typed, addedTo<L>(stored, typed))
