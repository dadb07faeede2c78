import type { BillFilter, BillState, FilterHandOver, ListAddress } from './filter'
import type { ActedOn, ListedBill } from './useRowActions'
import type { BillCat } from '@/common/config/bills'
import type { Order, Page, PageQuery } from '@/common/utils/request'
import type { DateItem } from '@/components/public/pub-picker-type/selection'
import type { SortColumn } from '@/composables/selector/list'
import { onPullDownRefresh, onReachBottom, onShow, onUnload } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { canOpen, goBack, navigateTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'
import { storage } from '@/common/utils/storage'
import { usePageResult } from '@/composables/usePageResult'
import { useSearchedList } from '@/composables/useSearchedList'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { getDateTypeList, getStateList } from '../core/category'
import { kindOf } from '../kinds'
import { useCreate } from '../start/useCreate'
import { FILTER_EVENTS, filterOf, noFilter, questionOf, statesOf } from './filter'
import { useRowActions } from './useRowActions'

/** All that sets the list of one type of bills apart from the others, but for the look of its rows. */
export interface BillList<Row extends ListedBill, Question, Totals> extends ActedOn<Row> {
  cat: BillCat
  title: string
  placeholder: string
  /** HTML. */
  help: string
  /** Which bills can be started here, and the right to do so. */
  adds: { cats: BillCat[], right: string }
  /** The period that is shown at first. */
  range: string
  /** Codes of the states that count once the full filter has been emptied, joined by commas. */
  usualStates: string
  sorts: SortColumn[]
  /** Where the page of the full filter finds the current one. */
  filterKey: string
  filterPage: string
  /** Told by the pages that have changed a bill. */
  refreshEvent: string
  load: (query: PageQuery<Question>) => Promise<Page<Row> & { aggregate?: { receivableAmount?: number } }>
  loadTotals: (question: Question) => Promise<Totals | null>
  /** The page that a bill opens on. Some bills have to be asked first. */
  pageOf: (bill: Row) => string | Promise<string>
}

/** A list of bills: found by words, dates, states and a full filter, and acted on row by row. */
export function useList<Row extends ListedBill, Question, Totals>(list: BillList<Row, Question, Totals>) {
  const createBill = useCreate()
  const { expect, forget } = usePageResult()
  const { leave } = useWayOut()

  const dateKinds = shallowRef<DateItem[]>([])
  const states = shallowRef<BillState[]>([])
  const filter = shallowRef(noFilter(list.range))
  const orders = shallowRef<Order[]>([])
  /** The text in the search box, which counts once it is confirmed. */
  const typed = ref('')
  /** False while the page only starts a new bill. */
  const isOpen = ref(false)

  const ask = () => ({ data: questionOf(filter.value) as Question, orders: orders.value })
  const found = useSearchedList({
    ask,
    load: ({ data, orders }, page) => list.load({ data, page: { ...page, orders } }),
  })
  /** The rows answer another question than the one that would be asked now. */
  let isOutdated = true

  let isLeft = false

  /** Tells whether there are other rows to be seen. */
  async function load(): Promise<boolean> {
    isOutdated = true
    const isAnswered = await found.reload()
    isOutdated &&= !isAnswered
    return isAnswered && !isLeft
  }

  async function search(change: Partial<BillFilter> = {}) {
    filter.value = { ...filter.value, ...change }
    if (await load())
      uni.pageScrollTo({ scrollTop: 0, duration: 0 })
  }

  function next() {
    if (!found.loading.value)
      isOutdated ? search() : found.next()
  }

  const choose = (field: string, options: BillFilter['chosen'][string]) =>
    search({ chosen: { ...filter.value.chosen, [field]: options } })

  function sort(chosen: Order[]) {
    orders.value = chosen
    search()
  }

  let address: ListAddress = {}

  /** Also fetches what the filters offer, as long as that has failed. */
  async function start() {
    if (!states.value.length) {
      [dateKinds.value, states.value] = await Promise.all([getDateTypeList(list.cat.id), getStateList(list.cat.id)])
      // The user may have searched for something in the meantime.
      filter.value = { ...filter.value, chosen: { state: statesOf(address, states.value), ...filter.value.chosen } }
    }
    await search()
  }

  onLoad(async (query) => {
    address = query
    filter.value = filterOf(address, list.range)
    const kind = query.add === 'true' && kindOf(query.billCatId ?? list.cat.id)
    // The first page of the new bill takes the place of this one.
    if (kind && await createBill(kind, { redirect: true }))
      return
    isOpen.value = true
    start()
  })

  onPullDownRefresh(async () => {
    filter.value = { ...filter.value, keywords: '' }
    await start()
    uni.stopPullDownRefresh()
  })
  onReachBottom(next)

  // Another page is on top, which must not be scrolled.
  uni.$on(list.refreshEvent, load)
  onUnload(() => {
    isLeft = true
    uni.$off(list.refreshEvent, load)
    storage.remove(list.filterKey)
  })

  /** The list begins anew with its next search; until then its rows stay. */
  function reset() {
    typed.value = ''
    orders.value = []
    filter.value = { ...noFilter(list.range), chosen: { state: statesOf({ state: list.usualStates }, states.value) } }
    isOutdated = true
  }

  function openFilter() {
    const handedOver: FilterHandOver = { filter: filter.value, dateKinds: dateKinds.value, states: states.value }
    storage.set(list.filterKey, handedOver)
    expect<BillFilter>(FILTER_EVENTS.confirmed, search)
    expect(FILTER_EVENTS.cleared, reset)
    navigateTo(list.filterPage)
  }

  // Other lists use the same events.
  onShow(() => Object.values(FILTER_EVENTS).forEach(forget))

  const totals = shallowRef<Totals>()
  /** Tells whether there are sums to show. */
  async function sumUp(): Promise<boolean> {
    totals.value = undefined
    try {
      totals.value = await list.loadTotals(ask().data) ?? undefined
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('totals', failure)
    }
    return Boolean(totals.value)
  }

  /** Some pages are only known once the bill has been asked for. */
  async function openPage(answer: string | Promise<string>) {
    const open = (page: string) => canOpen(page) && leave(() => navigateTo(page))
    if (typeof answer === 'string')
      return open(answer)
    loading()
    try {
      open(await answer)
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('bill', failure)
    }
    finally {
      hideLoading()
    }
  }

  const rowActions = useRowActions(list, { done: search, openPage })

  return proxyRefs({
    title: list.title,
    placeholder: list.placeholder,
    help: list.help,
    sorts: list.sorts,
    addable: computed(() => hasPermission(list.adds.right) ? list.adds.cats.flatMap(cat => kindOf(cat.id) ?? []) : []),
    ...found,
    next,
    isOpen,
    dateKinds,
    states,
    filter,
    orders,
    typed,
    type: (text: string) => typed.value = text,
    start,
    search,
    choose,
    sort,
    openFilter,
    totals,
    sumUp,
    ...rowActions,
    openBill: (bill: Row) => openPage(list.pageOf(bill)),
    add: createBill,
    back: () => leave(() => goBack()),
  })
}

export type BillListPage<Row extends ListedBill, Totals> = ReturnType<typeof useList<Row, unknown, Totals>>
