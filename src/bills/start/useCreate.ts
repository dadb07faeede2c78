import type { Trade } from '../trade/types'
import type { Bill } from '@/api/bill'
import type { Draft } from '@/store/drafts'
import { escapeHtml } from '@/common/utils/html'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { beginAt, openDraft, startDraft } from '@/store/drafts'
import { STATES } from '../core/actions'
import { askToGoOn } from '../core/leftWork'

interface Named {
  id?: string
  name?: string
}

export interface LaunchOptions {
  /** Where the bill comes from; entered in the app when left out. */
  dataSourceType?: number
  /** The record that it belongs to, such as a visit. */
  dataSourceId?: string
  customer?: Named
  supplier?: Named
  warehouse?: Named
  /** The first page of the chain takes the place of the current one. */
  redirect?: boolean
}

/** How bills of one type begin. */
export interface Start {
  trade: Trade
  /** Asked about a bill that was left in the middle. */
  question: string
  /** Whether that bill is offered again even without goods. */
  isBegun: (left: Bill) => boolean
  /** Elsewhere than at the desk another bill is in progress. */
  placeOf: (options: LaunchOptions) => string
  /**
   * Answers with the address of the first page. Into a new bill it writes what the launch says about
   * the header; one that is taken up again stays with its party, whoever it was begun for this time.
   */
  enter: (bill: Bill, options: LaunchOptions, isNew: boolean) => string
}

/** Bills in progress from before this moment have another shape. */
const OLDEST = new Date(2023, 10, 6, 20).getTime()

function leftBehind({ trade, isBegun }: Start): Draft | undefined {
  const draft = openDraft(trade.names.keys.add)
  const isOffered = draft
    && draft.storedAt > OLDEST
    && draft.bill.billState === STATES.DRAFT.code
    && (draft.bill.billDetail?.length || isBegun(draft.bill))
  return isOffered ? draft : undefined
}

/** Who begins a bill for one party and has left that of another is told whose it is. */
function questionAbout({ trade, question }: Start, left: Bill, { customer, supplier }: LaunchOptions): string {
  const asked = customer ?? supplier
  const { id, name = '' } = trade.party.of(left)
  return asked?.id && asked.id !== id ? question.replace('，', `（${escapeHtml(name)}），`) : question
}

/** Writes party and warehouse of a new bill where the selector pages and the goods page look for them. */
export function noteParties({ party, names: { keys } }: Trade, bill: Bill): void {
  if (party.of(bill).id)
    storage.set(keys.party, [party.of(bill)])
  if (bill.warehouseId)
    storage.set(keys.warehouse, [{ id: bill.warehouseId, name: bill.warehouseName }])
}

/** Starts bills: takes up the one that was left in the middle, or asks the server for a new one. */
export function useCreate() {
  const { isClosed } = useWayOut()
  const { isBusy, attempt } = useMask()

  function enter(start: Start, draft: Draft, options: LaunchOptions, isNew: boolean) {
    const { bill } = draft
    bill.billDetail ??= []
    const firstPage = start.enter(bill, options, isNew)
    draft.write()
    noteParties(start.trade, bill)
    return (options.redirect ? redirectTo : navigateTo)(firstPage)
  }

  /** The bill before stays until there is a new one: without network nothing is lost. */
  async function startNew(start: Start, options: LaunchOptions): Promise<boolean> {
    const { api, names: { keys } } = start.trade
    const bill = await api.create()
    if (isClosed())
      return false
    storage.remove(keys.party)
    storage.remove(keys.warehouse)
    await enter(start, startDraft(keys.add, bill), options, true)
    return true
  }

  /** Resolves with whether the bill is on its way; never when the user closes the question unanswered. */
  return async function createBill(start: Start, options: LaunchOptions = {}): Promise<boolean> {
    beginAt(start.trade.names.keys.add, start.placeOf(options))
    const left = leftBehind(start)
    const goesOn = left && await askToGoOn(questionAbout(start, left.bill, options), { id: left.bill.id, read: id => start.trade.api.detailByid({ id }) }, options.redirect)
    if (!goesOn)
      return !isBusy.value && Boolean(await attempt(() => startNew(start, options), '单据创建中'))
    await enter(start, left, options, false)
    return true
  }
}
