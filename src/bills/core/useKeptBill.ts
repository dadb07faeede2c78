import type { Standing } from './actions'
import type { BillCat } from '@/common/config/bills'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { toRaw } from 'vue'
import { openDraft, startDraft } from '@/store/drafts'
import { askToGoOn, leftQuestion } from './leftWork'

/** `stored`: it has arrived, and whoever goes on does so with what the server has. */
export interface TakenUp<B> {
  typed: B
  stored?: B
}

/** As in `askToGoOn`. */
interface Comparing<B> {
  rest: (stored: B, typed: B) => string
  isAsTyped: (stored: B, typed: B) => boolean
}

/** A new bill that is entered on one page, and found there again. Without a key nothing is kept. */
export function useKeptBill<B extends { id: string } & Standing>(cat: BillCat, read: (id: string) => Promise<B | null | undefined>, key = '') {
  let kept: Draft<B> | undefined

  onHide(() => kept?.flush())
  onUnload(() => kept?.flush())

  return {
    /** The one that was left in the middle, if the user wants to go on with it. */
    async left({ rest, isAsTyped }: Comparing<B>): Promise<TakenUp<B> | undefined> {
      const draft = key ? openDraft<B>(key) : undefined
      if (!draft)
        return undefined
      const typed = cloneDeep(toRaw(draft.bill))
      const { goesOn, stored } = await askToGoOn<B>(leftQuestion(cat), { id: typed.id, read, rest: stored => rest(stored, typed), isAsTyped: stored => isAsTyped(stored, typed) }, true)
      if (goesOn)
        return { typed, stored }
      draft.close()
    },

    /** Called whenever the bill has changed, or another has taken its place on the page. */
    keep(bill: B) {
      if (key && toRaw(kept?.bill) !== toRaw(bill))
        kept = startDraft(key, toRaw(bill))
      else
        kept?.changed()
    },

    close: () => kept?.close(),
  }
}
