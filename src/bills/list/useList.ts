import type { Look } from '../actions/button'
import type { ActedBill } from '../actions/useActing'
import type { BillFilter, BillState, ChoiceName, FilterPage, ListAddress } from './filter'
import type { RowAddress, RowButton } from './useRowActions'
import type { BillCat } from '@/common/config/bills'
import type { Page } from '@/common/utils/request'
import type { DateItem } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { SortColumn } from '@/composables/selector/list'
import type { Address, ListPage } from '@/composables/useListPage'
import { omit, pick } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { RANGE } from '@/common/utils/dateRange'
import { isNarrower } from '@/common/utils/validate'
import { useHandOver } from '@/composables/useHandOver'
import { useListPage } from '@/composables/useListPage'
import { codesOf } from '../core/actions'
import { getDateTypeList, getStateList } from '../core/category'
import { filterOf, noFilter, statesOf } from './filter'
import { useRowActions } from './useRowActions'

/** A type of bill that can be started from a list. */
interface Starter {
  cat: BillCat
  /** In the choice among several; the category's name when left out. */
  text?: string
  /** Resolves with whether a bill was begun, or an earlier one taken up. With `redirect` its page takes the place of the list. */
  start: (options: { redirect?: boolean }) => Promise<boolean>
}

/** All that sets the list of one type of bills apart from the others, but for its looks. */
export interface BillList<Row, Answer = Page<Row>> extends Pick<ListPage<Row, BillFilter, Answer>, 'load' | 'size' | 'searched' | 'pulledDown' | 'refreshEvents'> {
  cat: BillCat
  /** The period that is shown at first. */
  range: string
  /** Which date of a bill has to lie in that period; the day of creation when left out. */
  dateType?: string
  /** The states that are chosen once the full filter has been emptied; the server's usual ones when left out. */
  usualStates?: { code: number }[]
  /** The states that the list opens with and returns to, where these aren't the server's. */
  ownStates?: BillState[]
  sorts?: SortColumn[]
  filterPage?: FilterPage
  /** The buttons that a swipe uncovers beside that bill's card; `granted` picks the usual ones. */
  buttons?: (bill: Row) => (RowButton<Row> & Look)[]
  /** Whether the user may start bills here. */
  adds?: () => boolean | Promise<boolean>
  starts?: Starter[]
  /** Translates the address, for a list that other pages open with other fields than the usual ones. */
  address?: (query: Address) => ListAddress
  /** After an action on a row, the list stays where it was scrolled to. */
  keepsPlace?: boolean
  /** The page that a bill opens on. For some bills the server has to be asked first. */
  pageOf: (bill: Row) => RowAddress
}

/** A list of bills: found by words, dates, states and a full filter, and acted on row by row. */
export function useList<Row extends ActedBill, Answer extends Page<Row> = Page<Row>>(list: BillList<Row, Answer>) {
  const { cat, starts = [], address: read = query => query } = list
  const usualStates = list.usualStates && codesOf(...list.usualStates).join()
  const dateKinds = shallowRef<DateItem[]>([])
  const states = shallowRef<BillState[]>([])
  const mayAdd = ref(false)
  let address: ListAddress = {}

  const found = useListPage<Row, BillFilter, Answer>({
    ...pick(list, ['load', 'size', 'searched', 'pulledDown', 'refreshEvents']),
    filter: query => filterOf(read(query), list.range, list.dateType),
    isOfToday: ({ date }) => date.range === RANGE.TODAY || date.range === RANGE.YESTERDAY,
    opens: query => opens(read(query)),
    prepare,
    cleared() {
      const state = statesOf({ state: usualStates }, list.ownStates ?? states.value)
      // An empty choice is left out, so that `prepare` can add the usual states once the server has named them.
      return { ...noFilter(list.range, list.dateType), chosen: state.length ? { state } : {} }
    },
  })

  /** Starts a new bill if the address asks for one. False if that worked: the list itself isn't needed then. */
  async function opens(query: ListAddress): Promise<boolean> {
    address = query
    const starter = query.add && query.add !== 'false' && starts.find(starter => starter.cat.id === Number(query.billCatId ?? cat.id))
    return !(starter && await starter.start({ redirect: true }))
  }

  /** Fetches what the filters offer. Later calls only ask for what is still missing. */
  async function prepare() {
    if (!mayAdd.value)
      Promise.resolve(list.adds?.()).then(isAllowed => mayAdd.value = Boolean(isAllowed))
    if (!dateKinds.value.length)
      getDateTypeList(cat.id).then(kinds => dateKinds.value = kinds)
    if (states.value.length)
      return
    states.value = await getStateList(cat.id)
    const known = list.ownStates ?? states.value
    // What the user has chosen in the meantime stays.
    if (known.length || address.state)
      found.change({ chosen: { state: statesOf(address, known), ...found.filter.value.chosen } })
  }

  let areStatesOffered = false
  const toFilterPage = list.filterPage && useHandOver(list.filterPage, takeFilter, found.clearAway)

  function openFilter() {
    areStatesOffered = states.value.length > 0
    return toFilterPage?.({ filter: found.filter.value, dateKinds: dateKinds.value, states: states.value })
  }

  /** A filter page that was opened before the server had named the states says nothing of them: the list keeps its own. */
  function takeFilter(filter: BillFilter) {
    const own = areStatesOffered ? {} : pick(found.filter.value.chosen, ['state'])
    found.search({ ...filter, chosen: { ...own, ...filter.chosen } })
  }

  const { open, act } = useRowActions<Row>(() => list.keepsPlace ? found.refresh() : found.search())

  return proxyRefs({
    ...found,
    dateKinds,
    states,
    sorts: list.sorts ?? [],
    type: (text: string) => found.typed.value = text,
    choose: (field: ChoiceName, options?: SelectorOption[]) => found.search({ chosen: { ...found.filter.value.chosen, [field]: options } }),
    hasFilterPage: Boolean(toFilterPage),
    /** Whether the full filter narrows the list down. Dates and states don't count: they have tabs of their own, which show it. */
    isFiltered: computed(() => {
      const { amount, switches, chosen } = found.filter.value
      return isNarrower({ amount, switches, chosen: omit(chosen, ['state']) }, {})
    }),
    openFilter,
    starters: computed(() => mayAdd.value ? starts : []),
    buttonsOf: (bill: Row) => list.buttons?.(bill) ?? [],
    act,
    openBill: (bill: Row) => open(list.pageOf(bill)),
  })
}

export type BillListPage<Row extends ActedBill, Answer extends Page<Row> = Page<Row>> = ReturnType<typeof useList<Row, Answer>>
