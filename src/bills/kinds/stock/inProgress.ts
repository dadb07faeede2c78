import type { StockBill, StockLine } from '@/api/stockModel'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { computed, ref, shallowRef, toRaw } from 'vue'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { openDraft, startDraft } from '@/store/drafts'
import { withLines } from './lines'

/** A saved bill that is being edited remembers what a save would have sent when it was loaded. */
export type InProgress<B extends StockBill> = B & { loadedAs?: string }

/** Where bills of one type are kept while they are entered. A saved one has a key of its own, so that it never takes the place of a new one. */
export interface Workplace<B extends StockBill> {
  key: string
  savedKey: string
  /** Where they are entered. */
  page: string
  /** Asked about a bill that was left in the middle. */
  question: string
  /** What a save sends. Without it, changes to a saved bill aren't offered again. */
  body?: (bill: B) => object
}

export function isChanged<B extends StockBill>({ body }: Workplace<B>, bill: InProgress<B>): boolean {
  return !bill.loadedAs || bill.loadedAs !== JSON.stringify(body?.(toRaw(bill)))
}

/** Makes a saved bill the one being edited, and answers with the address of its page. */
export function editAddress<B extends StockBill>(place: Workplace<B>, bill: B, more = ''): string {
  startDraft<InProgress<B>>(place.savedKey, { ...cloneDeep(bill), loadedAs: JSON.stringify(place.body?.(bill)) })
  return `${place.page}?edit=true${more}`
}

function leftBehind<B extends StockBill>(place: Workplace<B>): { draft: Draft<B>, address: string } | undefined {
  const fresh = openDraft<B>(place.key)
  if (fresh)
    return { draft: fresh, address: place.page }
  const saved = place.body && openDraft<B>(place.savedKey)
  return saved && isChanged(place, saved.bill) ? { draft: saved, address: `${place.page}?edit=true&from=list` } : undefined
}

/** Takes up the bill that was left in the middle, or starts a new one, which may be a `copy`. */
export async function createBill<B extends StockBill>(place: Workplace<B>, { redirect, copy }: { redirect?: boolean, copy?: B } = {}): Promise<boolean> {
  const open = redirect ? redirectTo : navigateTo
  const left = leftBehind(place)
  // A page that only starts the bill has nothing else to show.
  if (left && await askUser({ content: place.question, confirmText: '继续', cancelText: '新建', maskClick: !redirect })) {
    await open(left.address)
    return true
  }
  left?.draft.close()
  if (copy)
    startDraft(place.key, copy)
  await open(place.page)
  return true
}

/** Starts a new bill in place of the current page, and drops the one that was left without asking. */
export function startAfresh<B extends StockBill>(place: Workplace<B>): Promise<void> {
  openDraft(place.key)?.close()
  return redirectTo(place.page)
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
