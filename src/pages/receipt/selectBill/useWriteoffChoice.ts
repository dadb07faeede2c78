import type { WriteoffRow } from '@/api/moneyModel'
import type { WriteoffFilter } from '@/api/receipt'
import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import type { Visit } from '@/bills/kinds/money/receipt/start'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { Address } from '@/composables/useListPage'
import { onUnload } from '@dcloudio/uni-app'
import { compact, isEqual } from 'es-toolkit'
import { computed, proxyRefs, shallowRef, toRaw, watch } from 'vue'
import { ENTERED } from '@/bills/core/sources'
import { isReceivable } from '@/bills/kinds/money/openBills'
import { clearStorageAll, enterAt, getFormModelStorage, getWriteoffs, handleCustomer, isInProgress, mergeFormModelStorage, setWriteoffs } from '@/bills/kinds/money/receipt/inProgress'
import { RECEIPT_PAGES, startVisitReceipt } from '@/bills/kinds/money/receipt/start'
import { findIn, getWriteOffList, groupOf, mayChooseOther, netOf, rowKey, withEntered } from '@/bills/kinds/money/receipt/writeoffs'
import { useBillChoice } from '@/bills/kinds/money/useBillChoice'
import { escapeHtml } from '@/common/utils/html'
import { readJson } from '@/common/utils/json'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'
import { useListPage } from '@/composables/useListPage'
import { useMask } from '@/composables/useMask'
import { wholeList } from '@/composables/usePagedList'
import { useWayOut } from '@/composables/useWayOut'
import { doubts } from '@/store/doubts'
import { useLeftReceipt } from '../useLeftReceipt'

interface Filter extends Pick<WriteoffFilter, 'isChooseOther' | 'isNotViewBalanceZero'> {
  keywords: string
  date: DateSelection
}

/** Who has opened the page: the selector of parties (`goSelectType`), a visit (`goVisit`), or else the page of the chosen bills. */
type Opener = Partial<Visit> & { goSelectType?: number, goVisit?: number }

/** All open bills come in one answer. */
const UNPAGED = Number.MAX_SAFE_INTEGER

function writeoffQuestion({ date, ...filter }: Filter): WriteoffFilter {
  const [beginTime = '', endTime = ''] = date.customDate
  return { ...filter, dateType: date.type, dateRangeKind: date.range, beginTime, endTime, isAutomaticAssign: false }
}

/** The open bills of a receipt's party, of which the user ticks those that it pays. */
export function useWriteoffChoice() {
  const way = useWayOut()
  const { leave, giveUp } = way
  const askAboutLeft = useLeftReceipt({ way, ...useMask() })
  const receipt = shallowRef<ReceiptForm>({})
  let opener: Opener = {}
  /** The filter that hides no open bill, and the one that was asked for last. */
  let widest: Filter | undefined
  let asked: Filter | undefined

  const list = useListPage<WriteoffRow, Filter>({
    filter: () => ({ keywords: '', date: { type: BUSINESS_DATE.value, range: '', customDate: [] }, isChooseOther: false, isNotViewBalanceZero: true }),
    size: UNPAGED,
    opens,
    async load(filter) {
      asked = filter
      if (opener.goVisit && !receipt.value.id) {
        await startVisitReceipt(opener as Visit)
        receipt.value = getFormModelStorage()
      }
      const rows = await getWriteOffList(receipt.value, writeoffQuestion(filter))
      return wholeList(rows.map(row => ({ ...row, writeoffAmount: row.writeoffAbleAmount })))
    },
  })
  const rows = computed(() => toRaw(list.rows.value))
  const choice = useBillChoice(() => rows.value, rowKey)

  /** Takes up the receipt that was begun for this customer, perhaps before the visit's sign-in. Answers whether the page goes on. */
  async function takeUpOnVisit({ customerId, dataSourceId }: Opener): Promise<boolean> {
    enterAt(`visit${customerId}`)
    const left = getFormModelStorage()
    const isOfEarlierVisit = Boolean(left.dataSourceId) && left.dataSourceId !== dataSourceId
    // The receipt of an earlier visit, or one that was sent already, doesn't become this visit's without a question.
    if ((isOfEarlierVisit || doubts.wasSent(left.id ?? '')) && !await askAboutLeft())
      return false
    if (getFormModelStorage().id)
      mergeFormModelStorage({ dataSourceId })
    return true
  }

  async function opens({ params }: Address): Promise<boolean> {
    opener = readJson<Opener>(params) ?? {}
    if (opener.goVisit) {
      if (!await takeUpOnVisit(opener))
        return false
    }
    else if (opener.goSelectType) {
      handleCustomer()
    }
    receipt.value = getFormModelStorage()
    getWriteoffs().forEach(choice.put)
    list.change({ isChooseOther: receipt.value.isChooseOther ?? false })
    widest = list.filter.value
    if (opener.goVisit || receipt.value.id)
      return true
    giveUp('页面参数错误，未获取到单据信息')
    return false
  }

  /** Whether the list that was asked for would have that bill, if it were still open. */
  function isAskedFor(row: WriteoffRow): boolean {
    const { isVisitAdd, dataSourceType } = receipt.value
    // A receipt that was begun in the customer's account may pay bills of other salesmen, which this list can lack.
    const isFromAccount = isVisitAdd && Number(dataSourceType) !== ENTERED.VISIT
    const isHidden = mayChooseOther(receipt.value) && !asked?.isChooseOther && groupOf(row) === 'other'
    return isEqual(asked, widest) && !isFromAccount && !isHidden
  }

  /** A chosen bill keeps what was entered for it, as far as that is still open. The user is told what was paid elsewhere meanwhile. */
  watch(rows, (found) => {
    // A list that couldn't be had says nothing about the bills.
    if (!list.isKnown.value)
      return
    const freshOf = findIn(found)

    /** The chosen bill, brought up to date; nothing when it isn't open any more. */
    function renewed(chosen: WriteoffRow): WriteoffRow | undefined {
      const fresh = freshOf(chosen)
      if (fresh)
        return isReceivable(fresh) ? withEntered(fresh, chosen) : undefined
      return isAskedFor(chosen) ? undefined : chosen
    }

    const paid: string[] = []
    for (const chosen of choice.chosen.value) {
      const left = renewed(chosen)
      const [entered, open] = [chosen, left].map(row => Number(row?.writeoffAmount ?? 0))
      if (open !== entered)
        paid.push(`${chosen.billNo}：${entered} → ${open}`)
      if (!left || rowKey(left) !== rowKey(chosen))
        choice.drop(chosen)
      if (left)
        choice.put(left)
    }
    if (!paid.length)
      return
    // Stored at once, since the user may go back without 确定.
    setWriteoffs(compact(getWriteoffs().map(renewed)))
    showModal({ title: '提示', content: ['部分单据已被收款，本次收款金额已随之减少', ...paid].map(escapeHtml).join('<br>'), showCancel: false, confirmText: '知道了' })
  })

  function keepChoice() {
    setWriteoffs(choice.chosen.value)
    mergeFormModelStorage({ isChooseOther: list.filter.value.isChooseOther })
  }

  let isConfirmed = false

  /** A user who steps back, for example to sign in, finds his ticks again. If he has ticked nothing on a visit, no receipt is left behind. */
  onUnload(() => {
    if (isConfirmed || !isInProgress(receipt.value))
      return
    if (opener.goSelectType || (opener.goVisit && choice.chosen.value.length))
      keepChoice()
    else if (opener.goVisit)
      clearStorageAll()
  })

  function confirm() {
    leave(() => {
      isConfirmed = true
      keepChoice()
      if (opener.goSelectType || opener.goVisit)
        redirectTo(`${RECEIPT_PAGES.selectedBill}?goto=selectBill&isVisit=${Boolean(opener.goVisit)}`)
      else
        goBack()
    })
  }

  return proxyRefs({
    ...list,
    ...choice,
    rows,
    amount: computed(() => netOf(choice.chosen.value, 'writeoffAbleAmount')),
    /** If only some bills are ticked, the box 全选 unticks them. */
    toggleAll: () => choice.tickAll(choice.extent.value === 'none'),
    mayChooseOther: computed(() => mayChooseOther(receipt.value)),
    hasReceipt: computed(() => Boolean(receipt.value.id)),
    confirm,
  })
}

export type WriteoffChoice = ReturnType<typeof useWriteoffChoice>
