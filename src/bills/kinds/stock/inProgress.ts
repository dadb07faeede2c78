import type { StockBill, StockLine } from '@/api/stockModel'
import type { BillCat } from '@/common/config/bills'
import type { PlainNews } from '@/common/utils/news'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep, pick } from 'es-toolkit'
import { computed, ref, shallowRef, toRaw } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { beginAt, draftOf, openDraft, startDraft } from '@/store/drafts'
import { STATES } from '../../core/actions'
import { contentOf, isSent } from '../../core/arrival'
import { askToGoOn, isOpen, leftQuestion } from '../../core/leftWork'
import { countOf } from '../../trade/anew'
import { withLines } from './lines'

/** A saved bill that is being edited remembers what a save would have sent when it was loaded. */
export type InProgress<B extends StockBill> = B & { loadedAs?: string }

/** Where bills of one type are kept while they are entered: the new one, and beside it each saved one that is being changed. */
export interface Workplace<B extends StockBill> {
  cat: BillCat
  key: string
  savedKey: string
  /** Where they are entered. */
  page: string
  /** Where one is seen as it is stored. */
  detail: (id: string) => string
  /** What the user enters above the lines, besides what all stock bills have there. */
  header: readonly (keyof B)[]
  /** What a save sends, or as much of it as the user can change. */
  body: (bill: B) => object
  create: () => Promise<Partial<B>>
  read: (id: string) => Promise<B | null | undefined>
  /** The lines that the stored one lacks. */
  added: (stored: B, bill: B) => StockLine[]
  /** Whether a new bill only shares its id with the stored one, and isn't the same corrected. */
  isAnother: (stored: B, bill: B) => boolean
  /** Tells the lists. */
  news: PlainNews
}

const HEADER = ['warehouseId', 'warehouseName', 'handledBy', 'handledName', 'departmentId', 'departmentName', 'businessTime', 'summary', 'remarks', 'attachments'] as const

/** What only the server sets. */
const OF_SERVER = ['billState', 'tblActions', 'dataSourceType', 'dataSourceTypeName', 'updateTime'] as const

/** Where the quantities wait that are typed on the page of goods and not confirmed. They go with the bill. */
export const typedKey = <B extends StockBill>(draft: Draft<B>) => draft.beside(`${draft.name}typed`)

function forget<B extends StockBill>(draft: Draft<B>): void {
  storage.remove(typedKey(draft))
  draft.close()
}

/** Short: a thousand lines would fill the phone's storage a second time. */
const bodyText = <B extends StockBill>({ body }: Workplace<B>, bill: B) => contentOf(body(toRaw(bill)))

export function isChanged<B extends StockBill>(place: Workplace<B>, bill: InProgress<B>): boolean {
  return !bill.loadedAs || bill.loadedAs !== bodyText(place, bill)
}

/** One that was never saved, as far as the phone knows. */
export const isNew = ({ billState }: StockBill) => Number(billState) === STATES.DRAFT.code

/** Whether the stored bill was saved or moved on after this one had come from the server. */
function isLater<B extends StockBill>(stored: B, onPhone: B): boolean {
  return stored.updateTime !== onPhone.updateTime || Number(stored.billState) !== Number(onPhone.billState)
}

/** Whether something was typed that the server hasn't got, neither by what was sent without an answer. */
function isUnsaved<B extends StockBill>(place: Workplace<B>, stored: B, onPhone: InProgress<B>): boolean {
  const hasArrived = isLater(stored, onPhone) && isSent(onPhone.id, place.body(toRaw(onPhone)))
  return !hasArrived && isChanged(place, onPhone) && bodyText(place, onPhone) !== bodyText(place, stored)
}

/** The stored bill, with what was `typed` on it and isn't saved yet. */
function startSaved<B extends StockBill>(place: Workplace<B>, stored: B, typed?: InProgress<B>): void {
  const bill = typed ? { ...stored, ...toRaw(typed), ...pick(stored, OF_SERVER), billNo: typed.billNo || stored.billNo } : stored
  beginAt(place.savedKey, stored.id)
  startDraft<InProgress<B>>(place.savedKey, { ...cloneDeep(bill), loadedAs: bodyText(place, stored) })
}

/** Makes a saved bill the one being edited. Changes that were left in the middle are offered again, also those of a new bill that has arrived without an answer. */
export async function takeSaved<B extends StockBill>(place: Workplace<B>, stored: B): Promise<void> {
  beginAt(place.savedKey, stored.id)
  const fresh = draftOf<B>(place.key, stored.id)
  const left = fresh ?? openDraft<InProgress<B>>(place.savedKey)
  const goesOn = left && isUnsaved(place, stored, left.bill)
    && await askUser({ content: leftQuestion(place.cat), confirmText: '继续', cancelText: '放弃修改', maskClick: false })
  startSaved(place, stored, goesOn ? left.bill : undefined)
  fresh?.close()
}

/** The same for a page that opens the bill's own. */
export async function editAddress<B extends StockBill>(place: Workplace<B>, bill: B, more = ''): Promise<string> {
  await takeSaved(place, bill)
  return `${place.page}?edit=true${more}`
}

function leftBehind<B extends StockBill>(place: Workplace<B>): Draft<InProgress<B>> | undefined {
  let fresh = openDraft<B>(place.key)
  if (!fresh) {
    // Another may wait behind one that was begun beside it.
    beginAt(place.key)
    fresh = openDraft<B>(place.key)
  }
  const saved = openDraft<InProgress<B>>(place.savedKey)
  return fresh ?? (saved && isChanged(place, saved.bill) ? saved : undefined)
}

/** A new bill with these lines, and otherwise like the one that they were entered on. */
async function anew<B extends StockBill>({ create, header }: Workplace<B>, bill: B, billDetail: StockLine[]): Promise<B> {
  return cloneDeep({ ...await create(), ...pick(toRaw(bill), [...HEADER, ...header]), billState: STATES.DRAFT.code, billDetail } as B)
}

const BESIDE = 'beside'

/** Another new bill that is in progress waits meanwhile. */
function startBeside<B extends StockBill>({ key }: Workplace<B>, bill: B): void {
  if (openDraft(key))
    beginAt(key, BESIDE)
  startDraft(key, bill)
}

/** The address where a bill goes on that was left in the middle, and that the server has by now. */
async function addressOf<B extends StockBill>(place: Workplace<B>, stored: B, left: Draft<InProgress<B>>): Promise<string> {
  const bill = cloneDeep(toRaw(left.bill))
  if (isOpen(stored) && !(isNew(bill) && place.isAnother(stored, bill))) {
    const typed = isUnsaved(place, stored, bill) ? bill : undefined
    forget(left)
    startSaved(place, stored, typed)
    return `${place.page}?edit=true&from=list`
  }
  const added = place.added(stored, bill)
  const next = added.length && await anew(place, bill, added)
  forget(left)
  if (!next)
    return place.detail(stored.id)
  startBeside(place, next)
  return place.page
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
      return stored && isLater(stored, left.bill) ? stored : undefined
    },
    added: stored => countOf(place.added(stored, left.bill)),
    isChanged: stored => isUnsaved(place, stored, left.bill),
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

/** The bill in progress, shared by the pages of its chain. Those of a saved one are opened with `edit=true`. */
export function useInProgress<B extends StockBill>(place: Workplace<B>) {
  const { giveUp } = useWayOut()
  const draft = shallowRef<Draft<InProgress<B>>>()
  const isEdit = ref(false)
  const bill = computed(() => draft.value?.bill)

  /** Without a bill the page says so and closes, unless it has one to `begin` with. */
  function open(isSaved: boolean, begin?: () => B): boolean {
    const key = isSaved ? place.savedKey : place.key
    isEdit.value = isSaved
    draft.value = openDraft<B>(key) ?? (begin && startDraft(key, begin()))
    if (!draft.value)
      giveUp('页面参数错误，未获取到单据信息')
    return Boolean(draft.value)
  }

  function change(fields: Partial<B>) {
    Object.assign(draft.value!.bill, fields)
    draft.value!.changed()
  }

  const lines = computed(() => toRaw(bill.value?.billDetail) ?? [])
  const setLines = (billDetail: StockLine[]) => change({ billDetail } as Partial<B>)

  onHide(() => draft.value?.flush())
  onUnload(() => draft.value?.flush())

  return {
    draft,
    bill,
    isEdit,
    lines,
    open,
    change,
    setLines,
    put: (fresh: StockLine[]) => setLines(withLines(lines.value, fresh)),
    remove: ({ id }: StockLine) => setLines(lines.value.filter(line => line.id !== id)),
    /** For the address of another page of the chain. */
    query: computed(() => `edit=${isEdit.value}`),
  }
}

/** What the page where bills are entered does besides. A new bill is kept, and offered again; a saved one that was changed is given up only by who says so. */
export function useEntering<B extends StockBill>(place: Workplace<B>, { draft, bill, isEdit }: Pick<ReturnType<typeof useInProgress<B>>, 'draft' | 'bill' | 'isEdit'>) {
  const way = useWayOut()
  const closePage = useLeavePage()
  const { attempt } = useMask()
  let isOver = false

  const hasChanges = () => Boolean(bill.value && isChanged(place, bill.value))

  /** Only once: by the second time its key may be that of the next bill. */
  function close() {
    if (!isOver && draft.value)
      forget(draft.value)
    isOver = true
  }
  onUnload(() => hasChanges() || close())

  const back = way.backFrom(() => isEdit.value && !isOver && hasChanges(), () => {
    if (isEdit.value)
      close()
    closePage()
  })

  /** The bill is saved, and the page stays: from now on it edits a saved bill. */
  function markSaved(stored: B) {
    const saved = toRaw(bill.value!)
    draft.value?.close()
    startSaved(place, { ...saved, ...pick(stored, OF_SERVER), billNo: stored.billNo || saved.billNo })
    draft.value = openDraft<B>(place.savedKey)
    isEdit.value = true
  }

  /** The bill is stored without these lines: the page goes on with a new one that has them. Answers whether it could. */
  async function beginAnew(lines: StockLine[]): Promise<boolean> {
    const next = await attempt(() => anew(place, bill.value!, lines))
    if (next && isEdit.value) {
      close()
      startBeside(place, next)
      way.leave(() => redirectTo(place.page))
    }
    else if (next) {
      draft.value!.replace(next)
    }
    return Boolean(next)
  }

  return { way, hasChanges, close, back, markSaved, beginAnew }
}
