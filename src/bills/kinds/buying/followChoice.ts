import type { HandedOn } from '@/composables/selector/useSelector'
import { doubts } from '@/store/doubts'
import { openDraft } from '@/store/drafts'

/** Goods and prices were chosen for the supplier that the bill in progress had before. */
export const followChoice: HandedOn = (_, isOther, { goodsStorageKey }) => {
  const draft = isOther && goodsStorageKey && openDraft(goodsStorageKey)
  if (!draft)
    return
  Object.assign(draft.bill, { billDetail: [], eraseOddAmount: 0 })
  doubts.turnFrom(draft.bill.id)
  draft.write()
}
