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
import { loadedBill, PAY_STATE, sharesOnlyId, versionsOf } from '../trade/versions'
import { forgetWaitingGoods, hasWaitingGoods } from '../trade/waitingGoods'

/** The payments of an edited bill with the states that the server has now. Those that it no longer has are left out. */
function withPayStates(edited: Bill, { billPayment: stored = [], billPayState }: Bill): Partial<Bill> {
  const billPayment = (edited.billPayment ?? []).flatMap((line) => {
    const now = stored.find(({ id }) => id === line.id)
    return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
  })
  return { billPayState, billPayment }
}

export interface Loading {
  /** Reads the bill, in place of the usual request by its id. */
  fetch?: (query: Record<string, string | undefined>) => Promise<Bill | null | undefined>
  /** For a new bill, which is kept on the phone. `left` gives the unfinished one if the user goes on with it, null if the page closes. */
  kept?: { left: () => Promise<Bill | undefined | null>, keep: (bill: Bill) => void }
  /** Prepares a bill before the page shows it. */
  loaded?: (bill: Bill, isCopy: boolean) => Bill
}

/** The bill that an edit page corrects: a stored one, a copy, or a new one. `taken` runs whenever it is replaced. */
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

  /** The draft of this bill, if the answer to its first save was lost: the page goes on with what was typed there. */
  let onPhone: Draft | undefined

  /** The draft with the id of the stored bill, unless it is the user's next bill by now, which can still have that id. */
  function takeUp(stored: Bill): Draft | undefined {
    const draft = draftOf(trade.names.keys.add, stored.id)
    if (!draft)
      return undefined
    const isOther = sharesOnlyId(trade, stored, draft.bill)
    doubts.markGivenUp(stored.id, isOther)
    return isOther ? undefined : draft
  }

  const fetchUsual = () => isCopy.value ? trade.api.copy(source) : trade.api.detailByid({ id: source.billId, isQueryGoodsAll: true })

  async function fetchBill(): Promise<Bill | undefined> {
    const found = await (fetch ?? fetchUsual)(address)
    // A copy is a new bill: it doesn't begin in the state of the bill that was copied.
    return found ? loaded(loadedBill(trade, isCopy.value ? omit(found, ['billState']) as Bill : found), isCopy.value) : undefined
  }

  function take(next: Bill) {
    bill.value = next
    taken()
  }

  /** If the bill can't be read, the page keeps the version that it has. */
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
      // A draft that adds nothing to the stored bill can go. Any other stays until the server has it.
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

  /** A copy always counts as changed: the server doesn't have it yet. */
  const isChanged = () => isCopy.value || isEdited()

  /** Reads the bill again when an online payment may have changed. An edited bill only gets the new states of its payments, and loses those that are gone. */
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
    /** Whether leaving the page would lose something. A `kept` bill stays on the phone, so only goods that wait to be added count. */
    isUnsaved: () => hasWaitingGoods(trade, bill.value.id) || (!kept && writing.isUnsaved(isEdited())),
    followPayments,

    /** Runs a step that writes newer data of the server into the bill: that doesn't count as a change by the user. */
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

    /** The user leaves without saving. */
    giveUp() {
      onPhone?.close()
      if (!kept)
        forgetWaitingGoods(trade, bill.value.id)
    },

    /** From now on, leaving an unsaved copy is asked about even if nothing was changed: the user has tried to save it. */
    markUnsaved() {
      if (isCopy.value)
        loadedContent = ''
    },
  }
}
