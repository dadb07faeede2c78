import type { CountInProgress } from '../useCount'
import type { CountForm } from './useCountForm'
import type { StockTakingBill } from '@/api/stockTaking'
import { computed, toRaw } from 'vue'
import * as api from '@/api/stockTaking'
import { getTblRowBtnPerm, GRANT_KEYS } from '@/bills/core/permissions'
import { barOf, offered } from '@/bills/kinds/stock/buttons'
import { isNonZero } from '@/bills/kinds/stock/lines'
import { useLineIds } from '@/bills/lines/useLineIds'
import { redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { useCountActions } from '../action'
import { CODES, detailAddress, freshComparisonAddress } from '../constants'
import { isWhole, saveModel } from '../count'
import { newLine } from '../utils'

/** The buttons that end the entry of a count. `scanned` resolves once every scan is on its lists. */
export function useCountSaving(working: CountInProgress, form: CountForm, scanned: () => Promise<void>) {
  const { bill, draft, lines } = working
  const { leave } = useWayOut()
  const { attempt } = useMask()
  const { doAction, quickActive } = useCountActions()
  const ids = useLineIds()

  async function model(): Promise<StockTakingBill> {
    if (!bill.value!.id) {
      const { id, billId = id } = await api.create()
      working.change({ id: billId })
      // Should the answer to the save be lost, the next try saves the same count.
      draft.value!.write()
    }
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

  /** `send` tells whether it is done. */
  function sends(send: (body: StockTakingBill) => Promise<unknown>, next = detailAddress) {
    return async () => {
      const body = await prepared()
      if (!body || !await send(body))
        return
      draft.value!.close()
      leave(() => redirectTo(next(body.id)))
    }
  }

  const store = (body: StockTakingBill, kind: number) => attempt(async () => await api.save(body, kind) ?? body)

  async function compare(body: StockTakingBill) {
    const saved = await store(body, CODES.compare)
    return saved && doAction('compare', { id: saved.billId ?? body.id, billNo: saved.billNo })
  }

  const saveButton = { text: '保存', icon: 'save', run: sends(body => store(body, CODES.update)) }
  const quickButton = { text: '一键生效', icon: 'effect', color: '#52C41A', run: sends(quickActive) }
  const compareButton = { text: '盈亏比对', run: sends(compare, freshComparisonAddress) }

  return computed(() => {
    const may = (code: number) => getTblRowBtnPerm(form.grants, form.savedId ? GRANT_KEYS.edit : GRANT_KEYS.add, code)
    if (!form.savedId)
      return barOf(may(CODES.quickActive) && quickButton, saveButton)
    const buttons = offered(may(CODES.update) && saveButton, may(CODES.quickActive) && quickButton, may(CODES.compare) && compareButton)
    return buttons.length > 1 ? barOf(...buttons) : barOf(saveButton)
  })
}
