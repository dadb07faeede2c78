import type { InProgress, Workplace } from './inProgress'
import type { StockBill } from '@/api/stockModel'
import { cloneDeep } from 'es-toolkit'
import { askUser } from '@/common/utils/plugin'
import { beginAt, draftOf, leftDraft, startDraft } from '@/store/drafts'
import { leftQuestion } from '../../core/leftWork'
import { contentOfBill, isSameBill, withTyped } from '../../core/versions'
import { forget, isChanged } from './inProgress'

// Changes to a saved bill are kept as a draft of their own, beside the new bill that is in progress.

/** Starts the draft of a saved bill: the stored bill, with what was `typed` on it and isn't saved yet. */
export function startSaved<B extends StockBill>(place: Workplace<B>, stored: B, typed?: InProgress<B>): void {
  const bill = typed ? withTyped(place, stored, typed) : cloneDeep(stored)
  beginAt(place.savedKey, stored.id)
  startDraft<InProgress<B>>(place.savedKey, { ...bill, loadedAs: contentOfBill(place, stored) })
}

/**
 * Makes a saved bill the one being edited. Asks the user whether to go on with changes that he hasn't saved. They
 * may still be on the draft of the new bill, if the answer to its save was lost. `dismissed` is called if he closes
 * the question without an answer.
 */
export async function takeSaved<B extends StockBill>(place: Workplace<B>, stored: B, dismissed?: () => void): Promise<void> {
  beginAt(place.savedKey, stored.id)
  const fresh = draftOf<B>(place.key, stored.id)
  const left = fresh ?? leftDraft<InProgress<B>>(place.savedKey)
  const isUnsaved = left && isChanged(place, left.bill) && !isSameBill(place, stored, left.bill)
  const goesOn = isUnsaved && await askUser({ content: leftQuestion(place.cat), confirmText: '继续', cancelText: '放弃修改', maskClick: false, dismissed })
  // `forget` also drops the quantities that are typed for the bill on its page of goods.
  if (isUnsaved && !goesOn)
    forget(left)
  startSaved(place, stored, goesOn ? left.bill : undefined)
  if (fresh)
    forget(fresh)
}

/** Does what `takeSaved` does, and returns the address of the page that edits the bill. */
export async function editAddress<B extends StockBill>(place: Workplace<B>, bill: B, more = ''): Promise<string> {
  await takeSaved(place, bill)
  return `${place.page}?edit=true${more}`
}
