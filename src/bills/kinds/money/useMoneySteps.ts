import type { Look } from '../../actions/button'
import type { MoneyType, StateAction } from './moneyType'
import type { MoneyBill } from '@/api/moneyModel'
import { onBeforeUnmount, shallowRef } from 'vue'
import { escapeHtml } from '@/common/utils/html'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { storedAs, useWrite } from '@/composables/useWrite'
import { isDone } from '../../core/outcomes'
import { changeEvents, keyOf } from './moneyType'

export const LOOKS = {
  park: { text: '暂存', icon: 'save' },
  callIn: { text: '调入', icon: 'callin' },
  copy: { text: '复制', icon: 'copy' },
  add: { text: '新增', icon: 'add' },
  save: { text: '保存' },
  edit: { text: '修改' },
  active: { text: '生效' },
  inactive: { text: '取消生效' },
  cancel: { text: '作废', icon: 'discard' },
  red: { text: '红冲', icon: 'exchange' },
} satisfies Record<string, Look>

const QUESTIONS: Partial<Record<StateAction, (bill: MoneyBill) => string>> = {
  inactive: () => '将对单据进行取消生效操作，请确认是否继续？',
  cancel: ({ billNo }) => `确定作废${escapeHtml(billNo)}吗？`,
  red: () => '红冲操作将生成一个与原单对冲的红单，该操作不可逆，请确认是否继续？',
}

/** What is used of `biz-draft-select`. */
interface Drafts {
  open: (opensFirst?: boolean) => unknown
  saveCache: (bill: object) => unknown
}

/** What the pages of a money bill do with it, whichever of them shows it. `failed`: an action was refused, or nobody knows. */
export function useMoneySteps<B extends MoneyBill>(type: MoneyType<B>, failed?: () => void) {
  const way = useWayOut()
  const writing = useWrite()
  const drafts = shallowRef<Drafts>()

  let isToasting = false
  // Whoever doesn't wait for the next page can tap where he goes.
  onBeforeUnmount(() => isToasting && uni.hideToast())

  function saySuccess(action: string) {
    isToasting = true
    uni.showToast({ title: `${action}成功`, icon: 'success', mask: true, duration: type.pause })
  }

  /** Asks first where that is usual. */
  async function act(action: StateAction, bill: B, done?: () => void) {
    const { text } = LOOKS[action]
    const question = QUESTIONS[action]?.(bill)
    if (writing.isBusy.value || (question && !await askUser({ title: '提示', content: question })))
      return
    const key = keyOf(bill)
    await writing.write({
      record: key.billId,
      send: ignoreError => type.api[action]([key], ignoreError),
      landed: storedAs(() => type.api.getByid({ id: key.billId }), stored => isDone(action, stored)),
      done() {
        saySuccess(text)
        done?.()
      },
      failed,
      tells: changeEvents(type),
      title: `${text}中`,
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
