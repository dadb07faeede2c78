import type { CountInProgress } from '../useCount'
import type { CountForm } from './useCountForm'
import type { StockTakingBill } from '@/api/stockTaking'
import { computed, toRaw } from 'vue'
import * as api from '@/api/stockTaking'
import { ACTIONS } from '@/bills/core/actions'
import { arrivalOf } from '@/bills/core/arrival'
import { tellOvertaken } from '@/bills/core/overtaken'
import { getTblRowBtnPerm, GRANT_KEYS } from '@/bills/core/permissions'
import { barOf, offered } from '@/bills/kinds/stock/buttons'
import { isNonZero } from '@/bills/kinds/stock/lines'
import { useLineIds } from '@/bills/lines/useLineIds'
import { CATS } from '@/common/config/bills'
import { redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useWayOut } from '@/composables/useWayOut'
import { COUNT_ACTIONS, useCountActions } from '../action'
import { detailAddress, EventKey, freshComparisonAddress } from '../constants'
import { isWhole, saveModel } from '../count'
import { newLine } from '../utils'

/** The buttons that end the entry of a count. `scanned` resolves once every scan is on its lists. */
export function useCountSaving(working: CountInProgress, form: CountForm, scanned: () => Promise<void>) {
  const { bill, draft, lines } = working
  const { leave } = useWayOut()
  const { write, attempt, quickActive, saveAndCompare } = useCountActions()
  const ids = useLineIds()

  async function model(): Promise<StockTakingBill> {
    await working.ensureId()
    const count = { ...toRaw(bill.value!) }
    return saveModel(count, await ids.take(count.billDetail.length))
  }

  /** Nothing when the count isn't fit to be sent. */
  async function prepared(): Promise<StockTakingBill | undefined> {
    await scanned()
    if (!form.isComplete())
      return undefined
    const entered = toRaw(bill.value!.entered)?.filter(isNonZero) ?? []
    if (entered.length && await askUser({ content: '是否将未盘商品已填写数量商品转到已盘中？' }))
      working.put(entered.map(newLine))
    // Scanning goes on under that question.
    await scanned()
    if (isWhole(bill.value!) || lines.value.length)
      return attempt(model)
    toast('请选择要盘点的商品')
    return undefined
  }

  /** `next` is where the count leads to. */
  function sends(send: (body: StockTakingBill, done: () => void) => unknown, next = detailAddress) {
    return async () => {
      const body = await prepared()
      if (!body)
        return
      await send(body, () => {
        draft.value!.close()
        leave(() => redirectTo(next(body.id)))
      })
    }
  }

  function store(body: StockTakingBill, done: () => void) {
    return write<unknown, StockTakingBill>({
      record: body.id,
      send: () => api.save(body, ACTIONS.UPDATE.code),
      ...arrivalOf<StockTakingBill>({
        bill: body,
        body,
        action: ACTIONS.UPDATE.code,
        read: () => api.getDetail(body.id),
        overtaken: (stored, asShown) => tellOvertaken({ cat: CATS.INVENTORY, stored, asShown, show: done }),
      }),
      done,
      tells: [EventKey.INVENTORY_ACTION_BACK],
      title: '保存中',
    })
  }

  const saveButton = { ...ACTIONS.UPDATE, run: sends(store) }
  const quickButton = { ...COUNT_ACTIONS.singleQuickActive, run: sends(quickActive) }
  const compareButton = { ...COUNT_ACTIONS.compare, run: sends(saveAndCompare, freshComparisonAddress) }

  return computed(() => {
    const granted = <B extends { code: number }>(button: B) => getTblRowBtnPerm(form.grants, form.savedId ? GRANT_KEYS.edit : GRANT_KEYS.add, button.code) && button
    if (!form.savedId)
      return barOf(granted(quickButton), saveButton)
    const buttons = offered(granted(saveButton), granted(quickButton), granted(compareButton))
    return buttons.length > 1 ? barOf(...buttons) : barOf(saveButton)
  })
}
