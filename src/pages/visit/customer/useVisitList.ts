import type { Traits } from '../traits'
import type { TodayChoice, VisitTab } from './visitTabs'
import type { VisitList, VisitRow } from '@/api/visit'
import type { Page } from '@/common/utils/request'
import type { PageNumber } from '@/composables/usePagedList'
import { computed, ref } from 'vue'
import { getAllVisit, getTodayHasVisit, getTodayVisit } from '@/api/visit'
import { getPageData } from '@/common/utils/index'
import { checkLocationPermission, getLocation } from '@/common/utils/location'
import { quietly } from '@/common/utils/request'
import { toast } from '@/common/utils/toast'
import { useHandOver } from '@/composables/useHandOver'
import { useListPage } from '@/composables/useListPage'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { LIST_FILTER, noTraits, traitsQuery } from '../traits'
import { VISIT_CHANGED } from './visitState'
import { TODAY_CHOICES } from './visitTabs'

interface Filter {
  tab: VisitTab
  today: TodayChoice
  traits: Traits
  keywords: string
  position: { employeeLongitude: string | number, employeeLatitude: string | number }
}

const PAGE = { current: 1, size: 20 }

function ask({ tab, today, traits, keywords, position }: Filter) {
  const common = { keyword: keywords, ...position }
  return tab === 'today'
    ? getTodayVisit({ data: { ...today.query, ...common }, page: PAGE })
    : getAllVisit({ data: { searchType: tab !== 'filter', ...traitsQuery(traits), ...common }, page: PAGE })
}

/** The customers to visit, seen from where the user stands. */
export function useVisitList() {
  const { withMask } = useMask()
  const { isClosed } = useWayOut()
  const hasToday = ref(false)
  /** The marked tab. When the user opens the filter and chooses nothing, the list is still that of the tab before. */
  const tab = ref<VisitTab>('all')
  /** All rows come at once; they are drawn page by page. */
  let whole: VisitList | null = null

  async function load(filter: Filter, { current, size }: PageNumber): Promise<VisitList & Page<VisitRow>> {
    if (current === 1)
      whole = await ask(filter)
    const rows = whole?.records ?? []
    return { records: getPageData(rows, current, size), total: rows.length, pages: 0, aggregate: whole?.aggregate }
  }

  const list = useListPage<VisitRow, Filter, VisitList & Page<VisitRow>>({
    filter: () => ({
      tab: 'all',
      today: TODAY_CHOICES[0],
      traits: noTraits(),
      keywords: '',
      position: { employeeLongitude: '', employeeLatitude: '' },
    }),
    load,
    isOfToday: ({ tab }) => tab === 'today',
    prepare: () => checkToday().then(locate),
    searched: () => ({ tab: tab.value, traits: noTraits() }),
    cleared: () => ({ traits: noTraits() }),
    refreshEvents: [VISIT_CHANGED, 'infoGetData'],
  })

  function turnTo(shown: VisitTab) {
    tab.value = shown
    list.change({ tab: shown })
  }

  /** Shows today's tab only if visits are planned for today. If the request fails, the tabs stay as they are. */
  async function checkToday() {
    const before = list.filter.value
    const answer = await quietly(getTodayHasVisit).catch(() => undefined)
    if (answer === undefined)
      return
    hasToday.value = answer === true
    // If the user has searched or chosen something meanwhile, his list stays.
    if (hasToday.value && list.filter.value === before)
      turnTo('today')
    if (!hasToday.value && list.filter.value.tab === 'today')
      turnTo('all')
  }

  /** Finds out where the user is, or keeps the earlier position. True if the app has the right to ask, but got no position. */
  async function locate(): Promise<boolean> {
    const isAllowed = !isClosed() && await checkLocationPermission().catch(() => false)
    const fix = isAllowed && await withMask(() => getLocation(), '定位中...')
    if (fix)
      list.change({ position: { employeeLongitude: fix.longitude, employeeLatitude: fix.latitude } })
    return isAllowed && !fix
  }

  async function relocate() {
    if (await locate() && !isClosed())
      toast('当前定位失败~')
    await list.search()
  }

  const openFilter = useHandOver(LIST_FILTER, (traits) => {
    turnTo('filter')
    return list.search({ traits })
  })

  function choose(chosen: VisitTab, today: TodayChoice) {
    if (chosen === 'filter') {
      tab.value = chosen
      return openFilter(list.filter.value.traits)
    }
    turnTo(chosen)
    return list.search({ today, traits: noTraits() })
  }

  return { ...list, tab, hasToday, counts: computed(() => list.answer.value?.aggregate), relocate, choose }
}
