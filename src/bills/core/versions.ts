import type { Standing } from './actions'
import type { BillCat } from '@/common/config/bills'
import { cloneDeep, omit, pickBy } from 'es-toolkit'
import { toRaw } from 'vue'
import { contentOf, isAsSent } from '@/common/utils/content'
import { STATES } from './actions'

// One bill in two versions: as the server has it, and as it is typed on this phone.

/** What was typed and needs a new bill, now that the server has this one. */
export interface Rest<B> {
  /** Such as "3种商品"; HTML. */
  words: string
  /** Without what belongs to the bill that the server has. */
  bill: B
  /** The whole typed bill needs a new one, not only some of its lines. */
  isAll: boolean
}

/** What a type of bill says of its versions. */
export interface Versions<B> {
  cat: BillCat
  read: (id: string) => Promise<B | null | undefined>
  create: () => Promise<Partial<B>>
  /** What a save sends, or as much of it as can be changed. Two versions are the same if that is. */
  body: (bill: B) => object
  /** `body` is only a part of the bill, such as its payments: that they have arrived says nothing of the rest. */
  isPart?: boolean
  /** Fields for which a draft doesn't count: the server works them out, or they are entered on another page. */
  apart?: readonly string[]
  /** Whether a new bill only shares its id with the stored one. */
  sharesOnlyId?: (stored: B, typed: B) => boolean
  /** What was typed since and is more than a correction of the stored bill, such as new lines. */
  added: (stored: B, typed: B) => Rest<B> | undefined
  /** Fields that the new bill for those additions doesn't take over. */
  ownOnly?: readonly string[]
  /** Gives its lines ids of their own: two bills share none. */
  renewed?: (bill: B) => Promise<B>
}

const isIn = (...states: { code: number }[]) => ({ billState }: Standing) => states.some(({ code }) => Number(billState) === code)

/** Whether a bill was never saved, as far as the phone knows. */
export const isNew = ({ billState }: Standing) => billState === undefined || isIn(STATES.DRAFT)({ billState })

/** Whether a stored bill can still be changed like one that was never sent. */
export const isOpen = isIn(STATES.SAVED)

const STEPS = ['create', 'update', 'valid', 'red', 'cancel', 'commit', 'examine']

/** What the server says of a bill, and nobody types: what has become of it, and what there is to pay it with. */
const OF_SERVER = new Set([
  ['id', 'billId', 'billCatId', 'billState', 'billStateName', 'verifyState', 'overStatus', 'dispatchState', 'billPayState', 'billPayStateName', 'tblActions'],
  ['commonAdvanceReceiptsBalance', 'commonAdvanceReceiptsLock', 'commonAdvanceReceiptsAmount', 'advanceReceiptsBalance'],
  ['prepaidBalance', 'prepaidLockAmount', 'prepaidAmount', 'receivableAvailableAmount', 'preferentialAvailableAmount'],
  STEPS.flatMap(step => [`${step}Name`, `${step}Time`]),
].flat())

/** What its payments come to, each kind by itself. */
const WORKED_OUT = /^payment.+Amount$/

/** Left empty, they are filled in by the server. */
const FILLED_IN = new Set(['billNo', 'businessTime'])

const isOfServer = (name: string, value: unknown) => OF_SERVER.has(name) || WORKED_OUT.test(name) || (!value && FILLED_IN.has(name))

/** Whether a save would send the same of both. `apart` is left out of account. */
export function isSameBill<B>({ body }: Pick<Versions<B>, 'body'>, stored: B, typed: B, apart: readonly string[] = []): boolean {
  const isEntered = (value: unknown, name: string) => !apart.includes(name) && !isOfServer(name, value)
  return isAsSent(body(stored), pickBy(body(toRaw(typed)) as Record<string, unknown>, isEntered))
}

/** What the user has entered on a bill, in short. */
export function contentOfBill<B>({ body, apart = [] }: Pick<Versions<B>, 'body' | 'apart'>, bill: B): string {
  return contentOf(omit(body(toRaw(bill)) as Record<string, unknown>, [...apart]))
}

/**
 * The bill of the server, with all that was typed on this phone. What says the same stays as the server
 * writes it, and `without` names what isn't taken over.
 */
export function withTyped<B extends object>({ body }: Pick<Versions<B>, 'body'>, bill: B, typed: B, without: readonly PropertyKey[] = []): B {
  const [known, sent] = [bill, typed].map(side => body(side) as Record<string, unknown>)
  const isTyped = (value: unknown, name: string) => value !== undefined && !without.includes(name) && !isOfServer(name, value)
    && ((bill[name as keyof B] ?? '') === '' || !(name in sent ? isAsSent(known[name], sent[name]) : isAsSent(bill[name as keyof B], value)))
  return cloneDeep({ ...bill, ...pickBy(toRaw(typed) as Record<string, unknown>, isTyped) })
}

/** The same for a draft: the fields for which it doesn't count (`apart`) stay as the server has them. */
export function withDraft<B extends object>(versions: Pick<Versions<B>, 'body' | 'apart'>, stored: B, typed: B): B {
  return withTyped(versions, stored, typed, versions.apart)
}

/** Whether the stored bill is an earlier one that only has the same id: the typed one must not replace it. */
export const isAnother = <B extends Standing>({ sharesOnlyId }: Pick<Versions<B>, 'sharesOnlyId'>, stored: B, typed: B) => isNew(typed) && Boolean(sharesOnlyId?.(stored, typed))

/** What needs a new bill, now that the server has this one; nothing when a save corrects it. */
export function restOf<B extends Standing>(versions: Pick<Versions<B>, 'sharesOnlyId' | 'added'>, stored: B, typed: B): Rest<B> | undefined {
  return isOpen(stored) && !isAnother(versions, stored, typed) ? undefined : versions.added(stored, typed)
}

/** A new bill for the rest, and otherwise like the bill on which that was entered. */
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

/** A bill that goes on with these lines alone. */
export function restWith<L, B extends { billDetail: L[] }>(bill: B, billDetail: B['billDetail']): Rest<B> | undefined {
  const isAll = billDetail.length === bill.billDetail.length
  return billDetail.length ? { words: `${billDetail.length}种商品`, bill: { ...toRaw(bill), billDetail }, isAll } : undefined
}

/** All lines that were entered since need a new bill. */
export const linesSince = <L extends { id: string }, B extends { billDetail: L[] }>(stored: B, typed: B) => restWith(typed, addedTo<L>(stored, typed))
