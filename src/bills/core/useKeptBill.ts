import type { Standing } from './actions'
import type { LeftAnswer } from './leftWork'
import type { Versions } from './versions'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { toRaw } from 'vue'
import { leftDraft, startDraft } from '@/store/drafts'
import { askToGoOn } from './leftWork'

/** An unfinished bill that the user goes on with, and what the server has of it. */
export interface TakenUp<B> extends Omit<LeftAnswer<B>, 'goesOn'> {
  typed: B
}

/** Keeps a new bill that is entered on a single page, so that the user finds it when he comes back. Without a key nothing is kept. */
export function useKeptBill<B extends { id: string } & Standing>(versions: Versions<B>, key = '') {
  let kept: Draft<B> | undefined

  onHide(() => kept?.flush())
  onUnload(() => kept?.flush())

  return {
    /** The unfinished bill, if there is one and the user wants to go on with it. */
    async left(): Promise<TakenUp<B> | undefined> {
      const draft = key ? leftDraft<B>(key) : undefined
      if (!draft)
        return undefined
      const typed = cloneDeep(toRaw(draft.bill))
      const { goesOn, ...found } = await askToGoOn(versions, typed, { needsAnswer: true })
      if (goesOn)
        return { typed, ...found }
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
