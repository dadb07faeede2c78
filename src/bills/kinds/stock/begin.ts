import type { InProgress, Workplace } from './inProgress'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { Draft } from '@/store/drafts'
import { cloneDeep } from 'es-toolkit'
import { toRaw } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { useMask } from '@/composables/useMask'
import { doubts } from '@/store/doubts'
import { beginAt, openDraft, startDraft } from '@/store/drafts'
import { STATES } from '../../core/actions'
import { askToGoOn, isOpen, leftQuestion } from '../../core/leftWork'
import { countOf, readsLike, withTyped } from '../../core/typed'
import { forget, isChanged, isNew, isUntouched } from './inProgress'
import { isUnsaved, startSaved } from './saved'

function newLeft<B extends StockBill>(place: Workplace<B>): Draft<InProgress<B>> | undefined {
  const draft = openDraft<InProgress<B>>(place.key)
  if (!draft || !isUntouched(place, draft))
    return draft
  forget(draft)
}

function leftBehind<B extends StockBill>(place: Workplace<B>): Draft<InProgress<B>> | undefined {
  let fresh = newLeft(place)
  if (!fresh) {
    // Another may wait behind one that was begun beside it.
    beginAt(place.key)
    fresh = newLeft(place)
  }
  const saved = openDraft<InProgress<B>>(place.savedKey)
  return fresh ?? (saved && (isChanged(place, saved.bill) || doubts.has(saved.bill.id)) ? saved : undefined)
}

/** The lines for which a new bill is needed, now that the server has this one. */
export function restOf<B extends StockBill>({ added, isNext }: Workplace<B>, stored: B, bill: B): StockLine[] {
  if (isNew(bill) && isNext?.(stored, bill))
    return toRaw(bill).billDetail
  return isOpen(stored) ? [] : added(stored, bill)
}

const OF_ONE_BILL = ['billNo', 'dataSourceType', 'dataSourceTypeName', 'dataSourceId', 'loadedAs'] as const

/** A new bill with these lines, and otherwise like the one that they were entered on. */
export async function anew<B extends StockBill>({ create, body, ownOnly = [] }: Workplace<B>, bill: B, billDetail: StockLine[]): Promise<B> {
  const created = { ...await create(), billState: STATES.DRAFT.code, billDetail: [] as StockLine[] } as B
  return cloneDeep(withTyped(created, { ...toRaw(bill), billDetail }, body, [...OF_ONE_BILL as readonly (keyof B)[], ...ownOnly]))
}

const BESIDE = 'beside'

/** Another new bill that is in progress waits meanwhile. */
export function startBeside<B extends StockBill>({ key }: Workplace<B>, bill: B): void {
  if (openDraft(key))
    beginAt(key, BESIDE)
  startDraft(key, bill)
}

/** The address where a bill goes on that was left in the middle, and that the server has by now. */
async function addressOf<B extends StockBill>(place: Workplace<B>, stored: B, left: Draft<InProgress<B>>): Promise<string> {
  const bill = cloneDeep(toRaw(left.bill))
  const rest = restOf(place, stored, bill)
  const next = rest.length && await anew(place, bill, rest)
  forget(left)
  if (next) {
    startBeside(place, next)
    return place.page
  }
  if (!isOpen(stored))
    return place.detail(stored.id)
  startSaved(place, stored, bill)
  return `${place.page}?edit=true&from=list`
}

/** Takes up the bill that was left in the middle, or starts a new one, which may be a `copy`. */
export async function startStockBill<B extends StockBill>(place: Workplace<B>, { redirect, copy }: { redirect?: boolean, copy?: B } = {}): Promise<boolean> {
  const open = redirect ? redirectTo : navigateTo
  const left = leftBehind(place)
  // A page that only starts the bill has nothing else to show.
  const answer = left && await askToGoOn<B>(leftQuestion(place.cat), {
    id: left.bill.id,
    async read(id) {
      const stored = await place.read(id)
      // A saved one is there in any case.
      return stored && (isNew(left.bill) || !isOpen(stored) || !isUnsaved(place, stored, left.bill)) ? stored : undefined
    },
    rest: stored => countOf(restOf(place, stored, left.bill)),
    isAsTyped: stored => readsLike(place.body(stored), place.body(toRaw(left.bill))),
  }, redirect)
  if (answer?.goesOn) {
    const { stored } = answer
    const address = stored
      ? await useMask().attempt(() => addressOf(place, stored, left!))
      : isNew(left!.bill) ? place.page : `${place.page}?edit=true&from=list`
    if (address)
      await open(address)
    return Boolean(address)
  }
  if (left)
    forget(left)
  if (copy)
    startDraft(place.key, copy)
  await open(place.page)
  return true
}
