import type { TradeActionKind } from '../../core/actions'
import type { MoneyType } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'
import { onBeforeUnmount, shallowRef } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { asDone } from '../../core/arrival'
import { changeEvents, keyOf } from './moneyType'

/** What is used of `biz-draft-select`. */
interface Drafts {
  open: (opensFirst?: boolean) => unknown
  saveCache: (bill: object) => unknown
}

interface Steps {
  /** Called when an action was refused, or no answer came. */
  failed?: () => void
  /** The page's content as a text, for `isUnsaved`. */
  shown?: () => string
}

/** What the pages of a money bill do with it, whichever of them shows it. */
export function useMoneySteps<B extends MoneyBill>(type: MoneyType<B>, { failed, shown }: Steps = {}) {
  const way = useWayOut()
  const writing = useWrite(shown)
  const drafts = shallowRef<Drafts>()

  let isToasting = false
  // The toast blocks taps, also on the page to which the user goes without waiting for it.
  onBeforeUnmount(() => isToasting && uni.hideToast())

  function saySuccess(action: string) {
    isToasting = true
    uni.showToast({ title: `${action}成功`, icon: 'success', mask: true, duration: type.pause })
  }

  async function act(action: TradeActionKind, bill: B, done?: () => void) {
    const question = action.asks?.(bill)
    if (writing.isBusy.value || (question && !await askUser({ title: '提示', content: question })))
      return
    const key = keyOf(bill)
    await writing.write({
      record: key.billId,
      send: ignoreError => type.api.doAction([key], action, ignoreError),
      landed: asDone(action, () => type.api.getByid({ id: key.billId })),
      done() {
        saySuccess(action.text)
        done?.()
      },
      failed,
      tells: changeEvents(type),
      title: `${action.text}中`,
    })
  }

  return {
    ...writing,
    type,
    way,
    act,
    saySuccess,
    open: (url: string) => way.leave(() => navigateTo(url)),
    drafts,
    /** For the `ref` of the page's `biz-draft-select`. */
    setDrafts: (picker: unknown) => drafts.value = picker as Drafts | undefined,
    park: (bill: object) => drafts.value?.saveCache(bill),
    callIn: () => drafts.value?.open(true),
  }
}

export type MoneySteps<B extends MoneyBill> = ReturnType<typeof useMoneySteps<B>>
