import type { LeftAnswer } from '../core/leftWork'
import type { Trade } from '../trade/types'
import type { Step } from './steps'
import type { Bill } from '@/api/bill'
import type { Draft } from '@/store/drafts'
import { getUserInfo } from '@/common/utils/auth'
import { escapeHtml } from '@/common/utils/html'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { withoutOldDates } from '@/components/business/biz-draft-select/newBill'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { beginAt, leftDraft, startDraft } from '@/store/drafts'
import { STATES } from '../core/actions'
import { askToGoOn, leftQuestion } from '../core/leftWork'
import { ENTERED } from '../core/sources'
import { beginFor, isOpen } from '../core/versions'
import { versionsOf } from '../trade/versions'
import { hasTypedGoods } from '../trade/waitingGoods'
import { noteBegun } from './imports'
import { firstPage } from './steps'

interface Named {
  id?: string
  name?: string
}

export interface LaunchOptions {
  /** The code of the bill's source. `ENTERED.APP` when left out: the bill is entered at the desk. */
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
  /** What the user chooses before the goods, such as the party. Bills made from a document skip this: they have their goods already. */
  steps: (bill: Bill, isNew: boolean, options: LaunchOptions) => Step[]
  /** What else a new bill has in its header. */
  header?: Partial<Bill>
  /** A further storage key for the category of the new bill. */
  catKey?: string
}

const DESK: number = ENTERED.APP
/** Sources of bills that are entered by hand; a parked one may come from the desktop client. All others bring their goods from a document. */
const BEGINNINGS: number[] = Object.values(ENTERED)

/** Bills in progress from before this moment have another shape. */
const OLDEST = new Date(2023, 10, 6, 20).getTime()

/**
 * The bill that was left in the middle, if there is work in it: goods, or at the desk a party. Elsewhere the
 * party was given from the start, so that only goods and typed quantities count.
 */
function leftBehind({ trade }: Start): Draft | undefined {
  const draft = leftDraft(trade.names.keys.add)
  if (!draft || draft.storedAt <= OLDEST || draft.bill.billState !== STATES.DRAFT.code)
    return undefined
  const source = Number(draft.bill.dataSourceType)
  const isEntered = source === DESK ? trade.party.of(draft.bill).id : BEGINNINGS.includes(source) && hasTypedGoods(trade, draft)
  return draft.bill.billDetail?.length || isEntered ? draft : undefined
}

/** Names the party of the bill that was left, if the user begins one for another party. */
function questionAbout({ trade }: Start, left: Bill, { customer, supplier }: LaunchOptions): string {
  const question = leftQuestion(trade.cat)
  const asked = customer ?? supplier
  const { id, name = '' } = trade.party.of(left)
  return asked?.id && asked.id !== id ? question.replace('，', `（${escapeHtml(name)}），`) : question
}

/** Each place has a bill in progress of its own. The desk is the place without a name. */
const placeOf = ({ dataSourceType = DESK }: LaunchOptions) => dataSourceType === DESK ? '' : String(dataSourceType)

/** The header of a new bill: what the launch says, and else what the server has prepared. A bill that is taken up again keeps its own. */
function headerOf({ trade: { party }, header }: Start, bill: Bill, { dataSourceType = DESK, dataSourceId = '', customer, supplier, warehouse }: LaunchOptions): Partial<Bill> {
  const given = customer ?? supplier
  const { id, name } = given?.id === undefined ? party.of(bill) : given
  const store = warehouse?.id === undefined ? { id: bill.warehouseId, name: bill.warehouseName } : warehouse
  const { departmentId = '', departmentName = '' } = (dataSourceType !== DESK && BEGINNINGS.includes(dataSourceType) ? getUserInfo()?.user : bill) ?? {}
  return {
    ...party.fields({ id: id ?? '', name: name ?? '' }),
    dataSourceType,
    dataSourceId,
    warehouseId: store.id ?? '',
    warehouseName: store.name ?? '',
    departmentId,
    departmentName,
    ...header,
  }
}

/** Whether a bill that is taken up again belongs to this visit. If it was begun before the user signed in there, it lacks the visit's id. */
function isOnVisit({ trade: { party } }: Start, bill: Bill, { dataSourceType, dataSourceId, customer }: LaunchOptions): boolean {
  return Boolean(dataSourceId) && Number(bill.dataSourceType) === dataSourceType && party.of(bill).id === customer?.id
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
    if (isNew)
      Object.assign(bill, headerOf(start, bill, options))
    else if (isOnVisit(start, bill, options))
      bill.dataSourceId = options.dataSourceId
    Object.assign(bill, withoutOldDates(bill))
    draft.write()
    noteParties(start.trade, bill)
    noteBegun(start.trade.cat)
    if (start.catKey)
      storage.set(start.catKey, start.trade.cat)
    const { goods, pages } = start.trade.names
    const page = BEGINNINGS.includes(Number(bill.dataSourceType)) ? firstPage(start.steps(bill, isNew, options), goods.page) : pages.goodsList
    return (options.redirect ? redirectTo : navigateTo)(page)
  }

  /** The previous bill stays until the server has given a new one: without network nothing is lost. */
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

  /**
   * Goes on with an unfinished bill that has reached the server. What can't be added to it any more (`rest`) goes on a new bill.
   * Without a `rest`, its edit page opens, with what was typed since; or its detail page, if the bill can't be changed any more.
   */
  async function goOnWith(stored: Bill, rest: LeftAnswer<Bill>['rest'], start: Start, draft: Draft, options: LaunchOptions) {
    const { trade } = start
    const next = rest && await attempt(() => beginFor(versionsOf(trade), rest))
    if (next) {
      draft.replace(next)
      return enter(start, draft, options, false)
    }
    if (rest)
      return
    const { edit, detail } = trade.names.pages
    if (!isOpen(stored))
      draft.close()
    return (options.redirect ? redirectTo : navigateTo)(`${isOpen(stored) ? edit : detail}?billId=${stored.id}`)
  }

  /** Resolves with false if no bill could be begun. Never resolves if the user closes the question without an answer. */
  return async function createBill(start: Start, options: LaunchOptions = {}): Promise<boolean> {
    beginAt(start.trade.names.keys.add, placeOf(options))
    const left = leftBehind(start)
    const answer = left && await askToGoOn(versionsOf(start.trade), left.bill, { question: questionAbout(start, left.bill, options), needsAnswer: options.redirect })
    if (!answer?.goesOn)
      return !isBusy.value && Boolean(await attempt(() => startNew(start, options), '单据创建中'))
    await (answer.stored ? goOnWith(answer.stored, answer.rest, start, left!, options) : enter(start, left!, options, false))
    return true
  }
}
