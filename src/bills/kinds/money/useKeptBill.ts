import type { MoneyType } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'
import type { Draft } from '@/store/drafts'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { toRaw } from 'vue'
import { openDraft, startDraft } from '@/store/drafts'
import { askToGoOn, leftQuestion } from '../../core/leftWork'

interface Kept<B> {
  id: string
  bill?: B
}

/** A new money bill that is entered on one page, and found there again. */
export function useKeptBill<B extends MoneyBill>({ api, cat, draftKey = '' }: MoneyType<B>, typed: () => B | undefined) {
  let kept: Draft<Kept<B>> | undefined

  onHide(() => kept?.flush())
  onUnload(() => kept?.flush())

  return {
    /** The one that was left in the middle, if the user wants to go on with it. */
    async left(): Promise<B | undefined> {
      const draft = draftKey ? openDraft<Kept<B>>(draftKey) : undefined
      const bill = cloneDeep(toRaw(draft?.bill)?.bill)
      if (bill && await askToGoOn(leftQuestion(cat), { id: bill.id, read: id => api.getByid({ id }) }, true))
        return bill
      draft?.close()
    },

    /** Only work that was touched is kept. */
    keep() {
      kept ??= draftKey
        ? startDraft<Kept<B>>(draftKey, {
            id: typed()?.id ?? '',
            // Read when it is written: the typing must not wait for it.
            get bill() {
              return typed()
            },
          })
        : undefined
      kept?.changed()
    },

    close: () => kept?.close(),
  }
}
