import type { StockBill, StockLine } from '@/api/stockModel'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { computed, ref, shallowRef, toRaw } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { beginAt, openDraft, startDraft } from '@/store/drafts'
import { askToGoOn } from '../../core/leftWork'
import { withLines } from './lines'

/** A saved bill that is being edited remembers what a save would have sent when it was loaded. */
export type InProgress<B extends StockBill> = B & { loadedAs?: string }

/** Where bills of one type are kept while they are entered: the new one, and beside it each saved one that is being changed. */
export interface Workplace<B extends StockBill> {
  key: string
  savedKey: string
  /** Where they are entered. */
  page: string
  /** Asked about a bill that was left in the middle. */
  question: string
  /** What a save sends, or as much of it as the user can change. */
  body: (bill: B) => object
  read: (id: string) => Promise<B | null | undefined>
}

/** Where the quantities wait that are typed on the page of goods and not confirmed. They go with the bill. */
export const typedKey = <B extends StockBill>(draft: Draft<B>) => draft.beside(`${draft.name}typed`)

function forget<B extends StockBill>(draft: Draft<B>): void {
  storage.remove(typedKey(draft))
  draft.close()
}

const bodyText = <B extends StockBill>({ body }: Workplace<B>, bill: B) => JSON.stringify(body(toRaw(bill)))

export function isChanged<B extends StockBill>(place: Workplace<B>, bill: InProgress<B>): boolean {
  return !bill.loadedAs || bill.loadedAs !== bodyText(place, bill)
}

function startSaved<B extends StockBill>(place: Workplace<B>, bill: B): void {
  beginAt(place.savedKey, bill.id)
  startDraft<InProgress<B>>(place.savedKey, { ...cloneDeep(bill), loadedAs: bodyText(place, bill) })
}

/** Makes a saved bill the one being edited. Changes that were left in the middle are offered again. */
export async function takeSaved<B extends StockBill>(place: Workplace<B>, bill: B): Promise<void> {
  beginAt(place.savedKey, bill.id)
  const left = openDraft<InProgress<B>>(place.savedKey)
  // What the server has by now was saved without an answer.
  const isUnsaved = left && isChanged(place, left.bill) && bodyText(place, left.bill) !== bodyText(place, bill)
  const goesOn = isUnsaved && await askUser({ content: place.question, confirmText: '继续', cancelText: '放弃修改', maskClick: false })
  if (!goesOn)
    startSaved(place, bill)
}

/** The same for a page that opens the bill's own. */
export async function editAddress<B extends StockBill>(place: Workplace<B>, bill: B, more = ''): Promise<string> {
  await takeSaved(place, bill)
  return `${place.page}?edit=true${more}`
}

/** With the id of a new one. */
function leftBehind<B extends StockBill>(place: Workplace<B>): { draft: Draft<B>, id?: string, address: string } | undefined {
  const fresh = openDraft<B>(place.key)
  if (fresh)
    return { draft: fresh, id: fresh.bill.id, address: place.page }
  const saved = openDraft<B>(place.savedKey)
  return saved && isChanged(place, saved.bill) ? { draft: saved, address: `${place.page}?edit=true&from=list` } : undefined
}

/** Takes up the bill that was left in the middle, or starts a new one, which may be a `copy`. */
export async function startStockBill<B extends StockBill>(place: Workplace<B>, { redirect, copy }: { redirect?: boolean, copy?: B } = {}): Promise<boolean> {
  const open = redirect ? redirectTo : navigateTo
  const left = leftBehind(place)
  // A page that only starts the bill has nothing else to show.
  if (left && (await askToGoOn(place.question, { id: left.id, read: place.read }, redirect)).goesOn) {
    await open(left.address)
    return true
  }
  if (left)
    forget(left.draft)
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
  function markSaved(fields: Partial<B>) {
    const saved = { ...toRaw(bill.value!), ...fields }
    draft.value?.close()
    startSaved(place, saved)
    draft.value = openDraft<B>(place.savedKey)
    isEdit.value = true
  }

  return { hasChanges, close, back, markSaved }
}
