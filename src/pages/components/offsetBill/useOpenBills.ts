import type { AmountFilter, OpenBill } from './open-bills'
import type { OffsetQuery } from '@/api/offsetBill'
import type { UsedBill } from '@/bills/settlement/rules/offset'
import type { OffsetParams } from '@/bills/settlement/useOffsetBills'
import type { Page } from '@/common/utils/request'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import { onPullDownRefresh, onUnload } from '@dcloudio/uni-app'
import { omit } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { getOffsetBillList } from '@/api/offsetBill'
import { calc } from '@/common/utils/calc'
import { debounce } from '@/common/utils/index'
import { readJson } from '@/common/utils/json'
import { showModal } from '@/common/utils/plugin'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'
import { wholeList } from '@/composables/usePagedList'
import { useSearchedList } from '@/composables/useSearchedList'
import { onLoad } from '@/platform/page-load'
import { AMOUNT_FILTERS, isUsed, offsetOf, openBills, use } from './open-bills'

const ANY_TIME: DateSelection = { type: BUSINESS_DATE.value, range: '', customDate: [] }

const byId = (bills: UsedBill[]) => new Map(bills.map(bill => [bill.recepayableId, bill]))

type Spreading = Pick<OffsetQuery, 'automaticAssignOrder' | 'assignAmount'>

/** The open bills of a party, with what is searched for and what is used of them. */
export function useOpenBills() {
  const wanted = shallowRef({} as OffsetParams)
  const isReadOnly = computed(() => Boolean(wanted.value.readOnly))

  const keywords = ref('')
  const date = shallowRef(ANY_TIME)
  const amountFilter = shallowRef(AMOUNT_FILTERS[0])
  /** An amount that the server is to spread over the bills. */
  let spreading: Spreading | undefined

  /** How much was used of which bill when the list was last asked for. */
  const usedBefore = shallowRef(byId([]))

  const { rows, answer, failed, emptyCode, isSearching, search } = useSearchedList<OpenBill, OffsetQuery, Page<OpenBill> & { isWhole: boolean }>({
    ask() {
      const { range, customDate: [beginTime = '', endTime = ''] } = date.value
      return {
        ...omit(wanted.value, ['value', 'readOnly', 'autoMode', 'modeAmount', 'modeType']),
        keywords: keywords.value,
        dateRangeKind: range,
        beginTime,
        endTime,
        isAutomaticAssign: Boolean(spreading),
        ...spreading,
      }
    },
    async load(query) {
      const listed = await getOffsetBillList(query) ?? []
      // If a form has handed in its choice, only that counts: the server's amounts are from when the bill was last saved.
      const unused = wanted.value.value && !query.isAutomaticAssign ? listed.map(row => ({ ...row, offsetAmount: '' })) : []
      const bills = openBills(listed, [...unused, ...usedBefore.value.values()], isReadOnly.value)
      return { ...wholeList(bills), isWhole: !query.keywords && !query.dateRangeKind }
    },
  })

  /** How much is used now. Bills that a search hides still count; a bill that the whole list lacks isn't open any more. */
  const used = computed(() => new Map([...answer.value?.isWhole ? [] : usedBefore.value, ...byId(rows.value)]))

  /** Stays on display while it is typed into, whatever the amount filter says. */
  const typedInto = shallowRef<OpenBill>()
  const bills = computed(() => rows.value.filter(bill => bill === typedInto.value || amountFilter.value.passes(bill)))

  function reload() {
    usedBefore.value = used.value
    spreading = undefined
    return search()
  }

  const searchSoon = debounce(() => searchAll())
  onUnload(searchSoon.cancel)

  /** Filters that were forgotten in a panel would hide what is searched for. */
  function searchAll() {
    searchSoon.cancel()
    date.value = ANY_TIME
    amountFilter.value = AMOUNT_FILTERS[0]
    return reload()
  }

  function clearKeywords() {
    searchSoon.cancel()
    return reload()
  }

  function chooseDate(chosen: DateSelection) {
    date.value = chosen
    return reload()
  }

  /** Lets the server begin anew: what was chosen, typed or filtered before doesn't count any more. */
  async function spread(amount: string, order: string) {
    usedBefore.value = byId([])
    searchSoon.cancel()
    keywords.value = ''
    amountFilter.value = AMOUNT_FILTERS[0]
    if (date.value.customDate.length)
      date.value = ANY_TIME
    spreading = { automaticAssignOrder: order, assignAmount: amount }
    if (!await search())
      return
    const rest = calc(amount).minus(offsetOf(rows.value).amount).toNum()
    if (rest)
      showModal({ title: '自动分配', content: `未分配金额为${rest}`, showCancel: false, confirmText: '知道了' })
  }

  onLoad((query) => {
    wanted.value = readJson<OffsetParams>(query?.params) ?? wanted.value
    const { value, autoMode, modeAmount = '', modeType = '' } = wanted.value
    usedBefore.value = byId(value?.checkList ?? [])
    return autoMode ? spread(modeAmount, modeType) : reload()
  })

  onPullDownRefresh(() => {
    date.value = ANY_TIME
    reload()
  })

  return proxyRefs({
    bills,
    /** All that pay, also those that a search or filter hides. */
    chosen: computed(() => [...used.value.values()].filter(isUsed)),
    failed,
    emptyCode,
    isSearching,
    isReadOnly,
    /** Without the bills nobody can tell that none is used. */
    isUnknown: computed(() => isSearching.value || (failed.value && !rows.value.length)),
    isFixed: computed(() => rows.value.every(({ disabled }) => disabled)),
    keywords,
    date,
    amountFilter,
    search,
    searchSoon,
    searchAll,
    clearKeywords,
    chooseDate,
    chooseAmounts: (chosen: AmountFilter) => amountFilter.value = chosen,
    spread,
    useAll: (isWanted: boolean) => bills.value.forEach(bill => use(bill, isWanted)),
    startTyping: (bill: OpenBill) => typedInto.value = bill,
    finishTyping(bill: OpenBill) {
      if (!isUsed(bill))
        bill.offsetAmount = ''
      if (typedInto.value === bill)
        typedInto.value = undefined
    },
  })
}
