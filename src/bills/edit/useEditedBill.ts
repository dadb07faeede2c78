import type { PartyRecord, Trade } from '../trade/types'
import type { Bill, BillKey, Line } from '@/api/bill'
import type { Draft } from '@/store/drafts'
import { omit, pick } from 'es-toolkit'
import { computed, ref, toRaw, watch } from 'vue'
import { useNews } from '@/composables/useNews'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { doubts } from '@/store/doubts'
import { draftOf } from '@/store/drafts'
import { contentOfBill, withDraft } from '../core/versions'
import { isNext, loadedBill, PAY_STATE, versionsOf } from '../trade/versions'
import { forgetWaitingGoods, hasWaitingGoods } from '../trade/waitingGoods'

/** The payments of an edited bill, as far as the stored one says they are. */
function withPayStates(edited: Bill, { billPayment: stored = [], billPayState }: Bill): Partial<Bill> {
  const billPayment = (edited.billPayment ?? []).flatMap((line) => {
    const now = stored.find(({ id }) => id === line.id)
    return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
  })
  return { billPayState, billPayment }
}

export interface Loading {
  /** Where the page has a way of its own to its bill. */
  fetch?: (query: Record<string, string | undefined>) => Promise<Bill | null | undefined>
  /** For a new bill, which isn't asked about but kept: the one that was left in the middle, if the page doesn't close for it, and what keeps this one. */
  kept?: { left: () => Promise<Bill | undefined | null>, keep: (bill: Bill) => void }
  /** The bill as the page is to begin with it. */
  loaded?: (bill: Bill, isCopy: boolean) => Bill
}

/** The bill that an edit page corrects: a stored one, a copy, or one that the page before has left in the middle. `taken` hears whenever another takes its place. */
export function useEditedBill<P extends PartyRecord>(trade: Trade<P>, { fetch, kept, loaded = bill => bill }: Loading, taken: () => void) {
  const bill = ref({ billDetail: [] as Line[] } as Bill)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isCopy = ref(false)
  let source: BillKey = { billId: '' }
  let address: Record<string, string | undefined> = {}

  const versions = versionsOf(trade)
  const content = () => contentOfBill({ body: versions.body }, bill.value)
  const writing = useWrite(content)
  const { attempt } = writing

  let loadedContent = ''
  /** A save would send something else than was loaded. */
  const isEdited = () => state.value === 'ready' && content() !== loadedContent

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

  const fetchUsual = () => isCopy.value ? trade.api.copy(source) : trade.api.detailByid({ id: source.billId, isQueryGoodsAll: true })

  async function fetchBill(): Promise<Bill | undefined> {
    const found = await (fetch ?? fetchUsual)(address)
    // How far the copied bill has come says nothing of its copy.
    return found ? loaded(loadedBill(trade, isCopy.value ? omit(found, ['billState']) as Bill : found), isCopy.value) : undefined
  }

  function take(next: Bill) {
    bill.value = next
    taken()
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
        take(withDraft(versions, toRaw(bill.value), onPhone.bill))
      // The rest of it stays there until the server has it.
      if (content() === loadedContent)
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

  /** Whoever saves a copy wants it, changed or not. */
  const isChanged = () => isCopy.value || isEdited()

  /** A customer who pays meanwhile changes no more than the state of his payments in a bill that is being edited. */
  async function followPayments() {
    if (!isChanged())
      return load()
    const current = await attempt(fetchBill)
    if (current)
      Object.assign(bill.value, withPayStates(bill.value, current))
  }

  useNews('cancelPayment', followPayments)

  return {
    bill,
    state: computed(() => state.value),
    isCopy: computed(() => isCopy.value),
    writing,
    load,
    take,
    isChanged,
    /** Who leaves the page would lose something. Goods that wait to be added aren't kept with a new bill. */
    isUnsaved: () => hasWaitingGoods(trade, bill.value.id) || (!kept && writing.isUnsaved(isEdited())),
    followPayments,

    /** What the server knows better by now is no change of the user's. */
    update(step: () => void) {
      const wasEdited = isEdited()
      step()
      if (!wasEdited)
        loadedContent = content()
    },

    /** The page goes on with a bill that is stored nowhere yet. */
    beginAnew(next: Bill) {
      isCopy.value = true
      take(loaded(next, true))
    },

    /** Nothing more of it is to be saved. */
    giveUp() {
      onPhone?.close()
      if (!kept)
        forgetWaitingGoods(trade, bill.value.id)
    },

    /** Also an untouched copy is asked about, once its save was tried. */
    wantSaved() {
      if (isCopy.value)
        loadedContent = ''
    },
  }
}
