import type { useInProgress, Workplace } from './inProgress'
import type { StockBill, StockLine } from '@/api/stockModel'
import { onUnload } from '@dcloudio/uni-app'
import { toRaw } from 'vue'
import { redirectTo } from '@/common/utils/navigation'
import { useLeavePage } from '@/composables/useLeavePage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { findArrived } from '@/composables/useWrite'
import { doubts } from '@/store/doubts'
import { openDraft } from '@/store/drafts'
import { withTyped } from '../../core/typed'
import { anew, startBeside } from './begin'
import { forget, isChanged, isUntouched } from './inProgress'
import { isUnsaved, startSaved } from './saved'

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
  onUnload(() => draft.value && isUntouched(place, draft.value) && close())

  async function isMissing({ id }: B): Promise<boolean> {
    const stored = await findArrived(() => place.read(id))
    return !stored || isUnsaved(place, stored, bill.value!)
  }

  const back = way.backFrom(() => isEdit.value && !isOver && hasChanges() && (!doubts.has(bill.value!.id) || isMissing(bill.value!)), () => {
    if (isEdit.value)
      close()
    closePage()
  })

  /** The bill is saved, and the page stays: from now on it edits a saved bill. */
  function markSaved(stored: B) {
    const saved = toRaw(bill.value!)
    draft.value?.close()
    startSaved(place, withTyped({ ...stored, billDetail: [] }, saved, place.body))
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
