import type { Versions } from '../../core/versions'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { PlainNews } from '@/common/utils/news'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { computed, ref, shallowRef, toRaw } from 'vue'
import { useWayOut } from '@/composables/useWayOut'
import { openDraft, startDraft } from '@/store/drafts'
import { contentOfBill } from '../../core/versions'
import { mayGoWithout } from '../../trade/gates'
import { withLines } from './lines'

/** `loadedAs` tells what a save would have sent when the bill was loaded or begun: if that differs by now, the user has changed it. */
export type InProgress<B extends StockBill> = B & { loadedAs?: string }

/** Where bills of one type are kept while they are entered: the new one, and beside it each saved one that is being changed. */
export interface Workplace<B extends StockBill> extends Versions<B> {
  key: string
  savedKey: string
  /** The address of the page where a bill is entered. */
  page: string
  /** The address of the page that shows a stored bill. */
  detail: (id: string) => string
  /** Tells the lists that a bill has changed. */
  news: PlainNews
}

/** The storage key of quantities that are typed on the page of goods and not confirmed yet. They are dropped with the bill. */
export const typedKey = <B extends StockBill>(draft: Draft<B>) => draft.beside(`${draft.name}typed`)

const typedFor = <B extends StockBill>(draft: Draft<B>) => openDraft<{ id: string, entries: unknown[] }>(typedKey(draft))

export const forgetTyped = <B extends StockBill>(draft: Draft<B>) => typedFor(draft)?.close()

export function forget<B extends StockBill>(draft: Draft<B>): void {
  forgetTyped(draft)
  draft.close()
}

export function isChanged<B extends StockBill>(place: Workplace<B>, bill: InProgress<B>): boolean {
  return !bill.loadedAs || bill.loadedAs !== contentOfBill(place, bill)
}

const hasTypedGoods = <B extends StockBill>(draft: Draft<B>) => Boolean(typedFor(draft)?.bill.entries.length)

/** Nothing was entered on the bill, nor typed for it. */
export function isUntouched<B extends StockBill>(place: Workplace<B>, draft: Draft<InProgress<B>>): boolean {
  return !isChanged(place, draft.bill) && !hasTypedGoods(draft)
}

/** Marks all that is on the bill now as not entered by the user. */
export const asLoaded = <B extends StockBill>(place: Workplace<B>, bill: B): InProgress<B> => ({ ...bill, loadedAs: contentOfBill(place, bill) })

/** The bill in progress, shared by the pages of its chain. For a saved bill, these pages are opened with `edit=true`. */
export function useInProgress<B extends StockBill>(place: Workplace<B>) {
  const { giveUp } = useWayOut()
  const draft = shallowRef<Draft<InProgress<B>>>()
  const isEdit = ref(false)
  const bill = computed(() => draft.value?.bill)

  /** Takes up the bill in progress. If there is none, the page starts one with `begin`, or else says so and closes. */
  function open(isSaved: boolean, begin?: () => B): boolean {
    const key = isSaved ? place.savedKey : place.key
    isEdit.value = isSaved
    draft.value = openDraft<B>(key) ?? (begin && startDraft(key, asLoaded(place, begin())))
    if (!draft.value)
      giveUp('页面参数错误，未获取到单据信息')
    return Boolean(draft.value)
  }

  function change(fields: Partial<InProgress<B>>) {
    Object.assign(draft.value!.bill, fields)
    draft.value!.changed()
  }

  /** For a change that gives goods other prices, such as another warehouse: quantities that are typed and not confirmed are dropped. */
  function move(fields: Partial<InProgress<B>>) {
    forgetTyped(draft.value!)
    change(fields)
  }

  /** Puts another bill in the place of this one, on all open pages of the chain. Quantities that were typed for the old one are dropped. */
  function replace(next: InProgress<B>) {
    forgetTyped(draft.value!)
    draft.value!.replace(next)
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
    move,
    replace,
    setLines,
    /** Whether there are goods on the bill, or quantities that are typed and not confirmed. */
    holdsGoods: () => lines.value.length > 0 || Boolean(draft.value && hasTypedGoods(draft.value)),
    /** Before a save: asks about quantities that are typed and not confirmed, which would be lost. Answers whether to go on. */
    hasNoWaitingGoods: async (addGoods: () => void) =>
      !hasTypedGoods(draft.value!) || mayGoWithout(addGoods, () => forgetTyped(draft.value!)),
    put: (fresh: StockLine[]) => setLines(withLines(lines.value, fresh)),
    remove: ({ id }: StockLine) => setLines(lines.value.filter(line => line.id !== id)),
    /** For the address of another page of the chain. */
    query: computed(() => `edit=${isEdit.value}`),
  }
}
