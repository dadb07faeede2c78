import type { Rest } from '../../core/versions'
import type { useInProgress, Workplace } from './inProgress'
import type { StockBill } from '@/api/stockModel'
import { onUnload } from '@dcloudio/uni-app'
import { union } from 'es-toolkit'
import { toRaw } from 'vue'
import { redirectTo } from '@/common/utils/navigation'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { openDraft } from '@/store/drafts'
import { STATES } from '../../core/actions'
import { contentOfBill, withTyped } from '../../core/versions'
import { beginAnew, startBeside } from './begin'
import { forget, isChanged, isUntouched } from './inProgress'
import { startSaved } from './saved'

/** How the page of a bill is left, and goes on after a save. A new bill is kept and offered again; changes to a saved one are only dropped if the user says so. */
export function useEntering<B extends StockBill>(place: Workplace<B>, { draft, bill, isEdit, replace }: Pick<ReturnType<typeof useInProgress<B>>, 'draft' | 'bill' | 'isEdit' | 'replace'>) {
  const way = useWayOut()
  const closePage = useLeavePage()
  const writing = useWrite(() => bill.value ? contentOfBill(place, bill.value) : '')
  let isOver = false

  const hasChanges = () => Boolean(bill.value && isChanged(place, bill.value))
  /** Whether anything would be lost with the bill, also quantities that are typed on the page of goods. */
  const holdsWork = () => Boolean(draft.value && !isUntouched(place, draft.value))

  /** Only once: a second call could drop quantities typed for the next bill, which may have the same storage key. */
  function close() {
    if (!isOver && draft.value)
      forget(draft.value)
    isOver = true
  }
  onUnload(() => holdsWork() || close())

  const back = way.backFrom(() => isEdit.value && !isOver && writing.isUnsaved(holdsWork()), () => {
    if (isEdit.value)
      close()
    closePage()
  })

  /** The bill is saved, and the page stays: from now on it edits a saved bill. The answer may tell no more than its number. */
  function markSaved(answer: Partial<B>) {
    const saved = toRaw(bill.value!)
    const tblActions = { ...saved.tblActions }
    // A bill that was saved before keeps the quantities that are typed on its page of goods.
    if (!isEdit.value) {
      forget(draft.value!)
      // A new bill may come without the grants of a saved one.
      tblActions.tbEdit = union(tblActions.tbEdit ?? [], tblActions.tbAdd ?? [])
    }
    startSaved(place, withTyped(place, { ...saved, tblActions, billState: STATES.SAVED.code, ...answer, billDetail: [] }, saved))
    draft.value = openDraft<B>(place.savedKey)
    isEdit.value = true
  }

  /** Begins a new bill for what can't come onto the stored one any more, and goes on with it. Tells whether that worked. */
  async function goOn(rest: Rest<B>): Promise<boolean> {
    const next = await writing.attempt(() => beginAnew(place, rest))
    if (next && isEdit.value) {
      close()
      startBeside(place, next)
      way.leave(() => redirectTo(place.page))
    }
    else if (next) {
      replace(next)
    }
    return Boolean(next)
  }

  return { way, writing, hasChanges, close, back, markSaved, goOn }
}
