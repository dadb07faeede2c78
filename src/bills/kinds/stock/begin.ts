import type { LeftAnswer } from '../../core/leftWork'
import type { Rest } from '../../core/versions'
import type { InProgress, Workplace } from './inProgress'
import type { StockBill } from '@/api/stockModel'
import type { Draft } from '@/store/drafts'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { useMask } from '@/composables/useMask'
import { doubts } from '@/store/doubts'
import { beginAt, leftDraft, openDraft, placeOf, startDraft } from '@/store/drafts'
import { STATES } from '../../core/actions'
import { askToGoOn } from '../../core/leftWork'
import { beginFor, isNew, isOpen } from '../../core/versions'
import { forget, isChanged, isUntouched } from './inProgress'
import { startSaved } from './saved'

function newLeft<B extends StockBill>(place: Workplace<B>): Draft<InProgress<B>> | undefined {
  const draft = leftDraft<InProgress<B>>(place.key)
  if (!draft || !isUntouched(place, draft))
    return draft
  forget(draft)
}

/** What `startBeside` adds to the place of the bill that waits. */
const BESIDE = 'beside'

function leftBehind<B extends StockBill>(place: Workplace<B>): Draft<InProgress<B>> | undefined {
  let fresh = newLeft(place)
  // The last new bill may have been begun by `startBeside`. Then earlier ones may still wait.
  while (!fresh && placeOf(place.key)) {
    beginAt(place.key, placeOf(place.key).slice(BESIDE.length))
    fresh = newLeft(place)
  }
  const saved = leftDraft<InProgress<B>>(place.savedKey)
  return fresh ?? (saved && (isChanged(place, saved.bill) || doubts.has(saved.bill.id)) ? saved : undefined)
}

/** What the next bill doesn't take over from this one: where it came from, and how it was loaded. */
const OF_ONE_BILL = ['dataSourceType', 'dataSourceTypeName', 'dataSourceId', 'loadedAs'] as const

/** Begins a new bill for what was typed and can't come onto the stored bill any more. */
export function beginAnew<B extends StockBill>(place: Workplace<B>, rest: Rest<B>): Promise<B> {
  const create = async () => ({ ...await place.create(), billState: STATES.DRAFT.code })
  return beginFor({ ...place, create, ownOnly: [...OF_ONE_BILL, ...place.ownOnly ?? []] }, rest)
}

/** Starts work on a new bill. Those that are in progress are kept and wait. */
export function startBeside<B extends StockBill>({ key }: Workplace<B>, bill: B): void {
  if (openDraft(key))
    beginAt(key, placeOf(key) + BESIDE)
  startDraft(key, bill)
}

/** The address of the page that goes on with the unfinished bill; undefined when that needs a new bill and the server gives none. */
async function addressOf<B extends StockBill>(place: Workplace<B>, left: Draft<InProgress<B>>, { stored, rest }: LeftAnswer<B>): Promise<string | undefined> {
  const savedPage = `${place.page}?edit=true&from=list`
  if (!stored)
    return isNew(left.bill) ? place.page : savedPage
  const next = rest && await useMask().attempt(() => beginAnew(place, rest))
  if (rest && !next)
    return undefined
  forget(left)
  if (next) {
    startBeside(place, next)
    return place.page
  }
  if (!isOpen(stored))
    return place.detail(stored.id)
  startSaved(place, stored, left.bill)
  return savedPage
}

/** Takes up the bill that was left in the middle, or starts a new one, which may be a `copy`. */
export async function startStockBill<B extends StockBill>(place: Workplace<B>, { redirect, copy }: { redirect?: boolean, copy?: B } = {}): Promise<boolean> {
  const open = redirect ? redirectTo : navigateTo
  const left = leftBehind(place)
  // With `redirect`, the page may have been opened only to start a bill. It has nothing else to show, so the user must answer.
  const answer = left && await askToGoOn<B>(place, left.bill, { needsAnswer: redirect })
  if (answer?.goesOn) {
    const address = await addressOf(place, left!, answer)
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
