import type { HandedOn } from '@/composables/selector/useSelector'
import { doubts } from '@/store/doubts'
import { openDraft } from '@/store/drafts'

/** A new supplier who may only deliver his own brands empties the bill in progress: its goods were chosen for the one before. */
export const followChoice: HandedOn = (_, isOther, { goodsStorageKey }) => {
  const draft = isOther && goodsStorageKey && openDraft(goodsStorageKey)
  if (!draft)
    return
  Object.assign(draft.bill, { billDetail: [], eraseOddAmount: 0 })
  doubts.markGivenUp(draft.bill.id)
  draft.write()
}
