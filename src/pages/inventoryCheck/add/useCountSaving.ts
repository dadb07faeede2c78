import type { WholeWay } from '../action'
import type { CountInProgress } from '../useCount'
import type { CountForm } from './useCountForm'
import type { CountScans } from './useCountScans'
import type { StockLine } from '@/api/stockModel'
import type { StockTakingBill } from '@/api/stockTaking'
import { computed, toRaw } from 'vue'
import { ACTIONS } from '@/bills/core/actions'
import { getTblRowBtnPerm, GRANT_KEYS } from '@/bills/core/permissions'
import { contentOfBill, restWith } from '@/bills/core/versions'
import { barOf, offered } from '@/bills/kinds/stock/buttons'
import { forget } from '@/bills/kinds/stock/inProgress'
import { isNonZero } from '@/bills/kinds/stock/lines'
import { useLineIds } from '@/bills/lines/useLineIds'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useWayOut } from '@/composables/useWayOut'
import { COUNT_ACTIONS, useCountActions } from '../action'
import { counts, detailAddress, freshComparisonAddress } from '../constants'
import { isWhole, saveModel } from '../count'

/** The buttons that end the entry of a count. */
export function useCountSaving(working: CountInProgress, form: CountForm, scans: Pick<CountScans, 'areTaken' | 'hasMore'>) {
  const { bill, draft, lines } = working
  const { leave } = useWayOut()
  const { attempt } = form.writing
  const { sendWhole } = useCountActions(undefined, form.writing)
  const ids = useLineIds()

  /** The lines as they were sent. A changed line is a new object, so it isn't among them. */
  let sent: StockLine[] = []

  async function model(): Promise<StockTakingBill> {
    await working.ensureId()
    const count = { ...toRaw(bill.value!) }
    sent = count.billDetail
    return saveModel(count, await ids.take(count.billDetail.length))
  }

  const addGoods = () => navigateTo(`/pages/inventoryCheck/goods/select?${working.query.value}`)

  /** The count as it is to be sent, or undefined if it can't be sent yet. */
  async function prepared(): Promise<StockTakingBill | undefined> {
    if (!form.isComplete() || !await working.hasNoWaitingGoods(addGoods))
      return undefined
    const entered = toRaw(bill.value!.entered)?.filter(isNonZero) ?? []
    if (entered.length && await askUser({ content: '是否将未盘商品已填写数量商品转到已盘中？' }))
      working.put(entered)
    if (!await scans.areTaken())
      return undefined
    if (isWhole(bill.value!) || lines.value.length)
      return attempt(model)
    toast('请选择要盘点的商品')
    return undefined
  }

  /** Asks whether a new count begins with the goods that were scanned after this one was sent. */
  function beginsAnew({ length }: StockLine[]): Promise<boolean> {
    return askUser({
      content: `盘点单已提交，不含之后扫描的${length}种商品。是否将其录入新的盘点单？`,
      confirmText: '继续录入',
      cancelText: '查看单据',
      maskClick: false,
    })
  }

  /** Set once the count can't be sent again: every button then runs this. The user may still be here for codes that aren't taken yet. */
  let leadOn: (() => Promise<void>) | undefined

  /** `next` is the page that follows. A count that `staysOpen` can still be changed: it is sent again if more was scanned meanwhile. */
  function sends(way: WholeWay, { next = detailAddress, staysOpen = false } = {}) {
    return async function run(): Promise<void> {
      if (leadOn)
        return leadOn()
      const body = await prepared()
      if (!body)
        return
      const leadTo = (address: typeof next) => () => {
        forget(draft.value!)
        leave(() => redirectTo(address(body.id)))
      }
      /** Called before a comparison: the count is saved by then, even if the comparison is refused. */
      function saved() {
        working.change({ loadedAs: contentOfBill(counts, body!) })
        announce(counts.news)
      }
      const hasMore = () => lines.value !== sent || scans.hasMore()

      async function finish() {
        if (hasMore() && !await scans.areTaken())
          return
        // A line that was changed after the sending goes into the new count with its whole quantity: a count says how much there is.
        const added = lines.value.filter(line => !sent.includes(line))
        if (!added.length || !await beginsAnew(added))
          leadTo(next)()
        else if (await form.goOn(restWith(toRaw(bill.value!), added)!))
          leadOn = undefined
      }

      function done() {
        if (staysOpen && hasMore())
          return run()
        if (!staysOpen)
          leadOn = finish
        return finish()
      }
      await sendWhole(way, body, done, { show: leadTo(detailAddress), goOn: form.goOn, saved })
    }
  }

  const saveButton = { ...ACTIONS.UPDATE, run: sends('save', { staysOpen: true }) }
  const quickButton = { ...COUNT_ACTIONS.singleQuickActive, run: sends('quickActive') }
  const compareButton = { ...COUNT_ACTIONS.compare, run: sends('compare', { next: freshComparisonAddress }) }

  return computed(() => {
    const granted = <B extends { code: number }>(button: B) => getTblRowBtnPerm(form.grants, form.savedId ? GRANT_KEYS.edit : GRANT_KEYS.add, button.code) && button
    if (!form.savedId)
      return barOf(granted(quickButton), saveButton)
    const buttons = offered(granted(saveButton), granted(quickButton), granted(compareButton))
    return buttons.length > 1 ? barOf(...buttons) : barOf(saveButton)
  })
}
