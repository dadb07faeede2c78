import type { Button } from '../actions/button'
import type { Offers } from '../actions/useActions'
import type { GrantKey } from '../core/permissions'
import type { Purpose } from '../trade/purpose'
import type { Road, Submission } from '../trade/roads'
import type { Gate, PartyRecord, Trade } from '../trade/types'
import type { SavedTradePage } from '../trade/useSavedTrade'
import type { PartyChange } from './usePartyChange'
import type { Bill, BillKey, Line } from '@/api/bill'
import type { Draft } from '@/store/drafts'
import { computed, proxyRefs, ref, toRaw, watch } from 'vue'
import { getUUID } from '@/common/utils/index'
import { goBack } from '@/common/utils/navigation'
import { useNews } from '@/composables/useNews'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { doubts } from '@/store/doubts'
import { draftOf } from '@/store/drafts'
import { useActions } from '../actions/useActions'
import { getPageOperPerm, GRANT_KEYS } from '../core/permissions'
import { contentOfBill, withDraft } from '../core/versions'
import { withoutLines } from '../lines/links'
import { withNumericCodes } from '../settlement/rules/debt'
import { hasChosenGoods, hasDates, passes } from '../trade/gates'
import { printTrade } from '../trade/print'
import { sendWhole, useRoads } from '../trade/roads'
import { useHeader } from '../trade/useHeader'
import { useSavedTrade } from '../trade/useSavedTrade'
import { useTradePage } from '../trade/useTradePage'
import { isNext, versionsOf } from '../trade/versions'
import { forgetWaitingGoods, hasWaitingGoods } from '../trade/waitingGoods'
import { withPayStates } from './changes'
import { usePartyChange } from './usePartyChange'

/** What a button sees of the edit page. */
export interface EditPage<P extends PartyRecord = PartyRecord> extends SavedTradePage<P> {
  isCopy: boolean
  isChanged: () => boolean
  /** Saves the bill and takes that action with it. `done` begins the toast that follows. */
  submit: (actionKind: number, done: string, then?: { prints?: boolean }) => Promise<void>
}

export interface EditSubmission extends Submission {
  /** The usual end: the toast, and the detail page of that bill. */
  show: (billId: string) => void
}

interface Edit<P extends PartyRecord = PartyRecord> extends Offers<EditPage<P>> {
  /** Where the bill carries what the user may do here; those of the edit page, or for a copy of the add page, when left out. */
  grants?: (isCopy: boolean) => GrantKey
  /** Whether the user may change the bill; a copy always, and otherwise by his grant, when left out. */
  isAllowed?: (page: EditPage<P>) => boolean
  /** Where the page has a way of its own to its bill. */
  fetch?: (query: Record<string, string | undefined>) => Promise<Bill | null | undefined>
  /** For a new bill, which isn't asked about but kept: the one that was left in the middle, if the page doesn't close for it, and what keeps this one. */
  kept?: { left: () => Promise<Bill | undefined | null>, keep: (bill: Bill) => void }
  /** The bill as the page is to begin with it. */
  loaded?: (bill: Bill, isCopy: boolean) => Bill
  /** Without it the bill stays with its party. */
  party?: PartyChange<P>
  /** Passed before any button of the bar runs. */
  gates?: Gate<P>[]
  /** What a changed bill still needs before it is sent. `party` asks the server, unless it has already. */
  complete?: (bill: Bill, party: () => Promise<P | undefined>) => Promise<Bill>
  mayAdd?: (bill: Bill) => boolean
  mayCopy?: (line: Line, bill: Bill) => boolean
  /** The buttons of the prompt before a changed bill is printed. Without them the page doesn't print. */
  prints?: (page: EditPage<P>) => Button<EditPage<P>>[]
  /** How the bill is saved, if not in the usual way. The settlement page then only answers how it is paid. */
  road?: Road<EditSubmission>
}

const editedBill: Road<EditSubmission> = {
  send: sendWhole,
  after: ({ bill, show }, saved) => show(saved.id ?? bill.id),
}

/** A saved trade bill, or a copy of one, to be corrected and moved on in one step. */
export function useEdit<P extends PartyRecord>(trade: Trade<P>, edit: Edit<P>) {
  const {
    grants = isCopy => isCopy ? GRANT_KEYS.add : GRANT_KEYS.edit,
    isAllowed = page => page.isCopy || page.permissions.update,
    kept,
    loaded = bill => bill,
    mayAdd = () => true,
    mayCopy = () => true,
  } = edit

  const bill = ref({ billDetail: [] as Line[] } as Bill)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isCopy = ref(false)
  let source: BillKey = { billId: '' }
  let address: Record<string, string | undefined> = {}

  const saved = useSavedTrade(trade, {
    page: 'edit',
    handedOver: () => toRaw(bill.value),
    settled: changes => Object.assign(bill.value, changes),
    begunAnew: beginAnew,
  })
  const { way } = saved
  const versions = versionsOf(trade)
  const content = () => contentOfBill({ body: versions.body }, bill.value)
  const writing = useWrite(content)
  const { isBusy, withMask, attempt } = writing

  const header = useHeader(trade, () => bill.value, withMask)
  const tradePage = useTradePage(trade, {
    bill: () => bill.value,
    way,
    isEdit: true,
    changed: () => saved.unfold({ goods: true }),
  })

  // Loading

  let loadedContent = ''
  const isEdited = () => state.value === 'ready' && content() !== loadedContent
  const isChanged = () => isCopy.value || isEdited()

  const isUnsaved = () => hasWaitingGoods(trade, bill.value.id) || (isEdited() && writing.isUnsaved())
  const back = way.backFrom(() => !kept && !saved.isEnding() && isUnsaved(), leavePage)

  /** The new bill that this page goes on with, since it had arrived without an answer. */
  let onPhone: Draft | undefined

  /** What is on the phone under the id of that bill may be the next one by now. */
  function takeUp(stored: Bill): Draft | undefined {
    const draft = draftOf(trade.names.keys.add, stored.id)
    if (!draft)
      return undefined
    const isOther = isNext(trade, stored, draft.bill)
    doubts.turnFrom(stored.id, isOther)
    return isOther ? undefined : draft
  }

  /** Whoever goes has said that nothing more is to be saved. */
  function leavePage() {
    onPhone?.close()
    if (!kept)
      forgetWaitingGoods(trade, bill.value.id)
    return goBack()
  }

  /** What the server knows better by now is no change of the user's. */
  function update(step: () => void) {
    const wasEdited = isEdited()
    step()
    if (!wasEdited)
      loadedContent = content()
  }

  const fetchUsual = () => isCopy.value ? trade.api.copy(source) : trade.api.detailByid({ id: source.billId, isQueryGoodsAll: true })

  async function fetchBill(): Promise<Bill | undefined> {
    const found = await (edit.fetch ?? fetchUsual)(address)
    if (!found)
      return undefined
    const { billDetail, billAssist, billPayment } = found
    return loaded({ ...found, billDetail: billDetail ?? [], billAssist: billAssist ?? [], billPayment: withNumericCodes(billPayment ?? []) }, isCopy.value)
  }

  function take(next: Bill) {
    bill.value = next
    // Ahead of time: whoever needs the party asks again if this fails.
    header.prepare().catch(failure => console.warn('party', failure))
  }

  /** After a failure, what was loaded before stays. */
  async function load() {
    const left = await kept?.left()
    if (left === null)
      return
    const found = left ?? await attempt(fetchBill)
    if (found) {
      take(found)
      loadedContent = left ? '' : content()
      onPhone = kept || isCopy.value ? undefined : takeUp(found)
      if (onPhone)
        bill.value = withDraft(versions, toRaw(bill.value), onPhone.bill)
      if (!isEdited())
        onPhone?.close()
    }
    state.value = found || state.value === 'ready' ? 'ready' : 'failed'
  }

  if (kept)
    watch(bill, () => isEdited() && kept.keep(bill.value), { deep: true })

  onLoad((query) => {
    address = query
    source = { billId: query.billId ?? '', billNo: query.billNo }
    isCopy.value = query.isCopy === 'true'
    load()
  })

  const toParty = edit.party && usePartyChange(trade, edit.party, { bill: () => toRaw(bill.value), take, attempt })

  /** Goods that wait to be added have the prices of the party that the bill has now. */
  async function chooseParty() {
    if (toParty && await hasChosenGoods(tradePage))
      way.leave(toParty)
  }

  /** A customer who pays meanwhile changes no more than the state of his payments in a bill that is being edited. */
  async function followPayments() {
    if (!isChanged())
      return load()
    const current = await attempt(fetchBill)
    if (current)
      Object.assign(bill.value, withPayStates(bill.value, current))
  }

  useNews('cancelPayment', followPayments)

  /** The page goes on with a bill that is stored nowhere yet. */
  function beginAnew(next: Bill) {
    isCopy.value = true
    take(loaded(next, true))
  }

  // Goods

  /** The copy joins the bill once its editor confirms it. */
  async function copyLine(line: Line) {
    const id = await attempt(async () => getUUID())
    if (id)
      tradePage.openLine({ ...line, id, parentId: '' })
  }

  // Saving

  const send = useRoads(writing)

  async function party() {
    await header.prepare()
    return header.party.value
  }

  async function submit(actionKind: number, done: string, { prints = false } = {}) {
    const { complete } = edit
    const current = toRaw(bill.value)
    const whole = complete && isChanged() ? await attempt(() => complete(current, party)) : current
    const show = (id: string) => saved.moveOn({
      done,
      url: saved.detailUrl(id),
      above: prints ? () => printTrade(trade, { ...current, id }) : undefined,
    })
    // Whoever saves a copy wants it, changed or not.
    if (isCopy.value)
      loadedContent = ''
    if (whole)
      await send(edit.road ?? editedBill, { trade, bill: whole, from: 'edit', actionKind, leave: way.leave, goOn: beginAnew, show })
  }

  const permissions = computed(() => getPageOperPerm(bill.value.tblActions, grants(isCopy.value)))
  const shown = computed<EditPage<P> | undefined>(() => state.value === 'ready'
    ? { ...saved, bill: bill.value, permissions: permissions.value, isCopy: isCopy.value, isChanged, submit }
    : undefined)
  const actions = useActions(() => shown.value, edit)

  async function tap(button: Button<EditPage<P>>) {
    if (!isBusy.value && !way.isLeft() && await passes([hasChosenGoods, hasDates, ...edit.gates ?? []], tradePage))
      await actions.tap(button)
  }

  const printButtons = computed(() => shown.value && permissions.value.print && bill.value.billNo ? edit.prints?.(shown.value) : undefined)

  /** `prompt` asks how a changed bill is to be sent first. */
  function print(prompt: () => void) {
    if (isChanged())
      prompt()
    else
      way.leave(() => printTrade(trade, toRaw(bill.value)))
  }

  return proxyRefs({
    ...saved,
    ...header,
    bill,
    state,
    isCopy,
    permissions,
    isAllowed: computed(() => Boolean(shown.value && isAllowed(shown.value))),
    actions,
    tap,
    printButtons,
    print,
    chooseParty,
    followPayments,
    settle: (purpose: Purpose = edit.road ? 'answer' : 'payments') => saved.settle(purpose),
    take,
    update,
    canAdd: computed(() => mayAdd(bill.value)),
    canCopy: (line: Line) => mayCopy(line, bill.value),
    addGoods: tradePage.addGoods,
    setLines: tradePage.setLines,
    openLine: tradePage.openLine,
    askReasons: tradePage.askReasons,
    copyLine,
    removeLine: (line: Line) => tradePage.setLines(withoutLines(bill.value.billDetail, new Set([line.id]))),
    load,
    back,
  })
}

export type BillEdit<P extends PartyRecord = PartyRecord> = ReturnType<typeof useEdit<P>>
