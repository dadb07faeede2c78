import type { ShallowRef } from 'vue'
import type { HandOver } from './useHandOver'
import type { PageNumber } from './usePagedList'
import type { PlainNews } from '@/common/utils/news'
import type { Page } from '@/common/utils/request'
import { onPullDownRefresh, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { getYearMonthDate } from '@/common/utils/timer'
import { isNarrower } from '@/common/utils/validate'
import { onLoad } from '@/platform/page-load'
import { onReachBottom } from '@/platform/reach-bottom'
import { EMPTY } from './emptyCodes'
import { ownPage } from './ownPage'
import { useHandOver } from './useHandOver'
import { useNewDay } from './useNewDay'
import { useNews } from './useNews'
import { useSearchedList } from './useSearchedList'
import { useWayOut } from './useWayOut'

export type Address = Record<string, string | undefined>

/** Works out a change of the filter from the present one. */
type Change<Filter> = (filter: Filter) => Partial<Filter>

/** `Filter` is all that the user has typed and chosen, tab and sort order included. It is replaced, never changed. */
export interface ListPage<Row, Filter, Answer = Page<Row>> {
  /** The first filter. Until the page has loaded, the address is empty. */
  filter: (address: Address) => Filter
  load: (filter: Filter, page: PageNumber) => Promise<Answer & Page<Row>>
  size?: number
  /** Whether the filter goes by today's date: on another day its rows are taken away, even if no new ones come. */
  isOfToday?: (filter: Filter) => boolean
  /** False: no list is loaded, since the page only leads on to another one, or was opened without what it needs. */
  opens?: (address: Address) => boolean | Promise<boolean>
  /** Awaited before the first search and before each pull-down: fetches what the filters offer. */
  prepare?: () => Promise<unknown>
  /** What the search key resets; the filter has the new `keywords` already. */
  searched?: Change<Filter>
  /** What a pull-down resets. */
  pulledDown?: Change<Filter>
  /** Told by pages that have changed a record. */
  refreshEvents?: PlainNews[]
  /** The page of the full filter, if it needs nothing but the filter. Otherwise the caller opens it by `useHandOver`, with `search` and `change`. */
  filterPage?: HandOver<Filter, Partial<Filter>>
  /** What is reset when the filter is emptied, on its page or below an empty list. The words of the search go with it. */
  cleared?: Change<Filter>
}

/** A page that is a list: searched, filtered, pulled down, and read page by page. */
export function useListPage<Row, Filter extends object, Answer extends Page<Row> = Page<Row>>(list: ListPage<Row, Filter, Answer>) {
  const page = ownPage()
  const { back, isClosed } = useWayOut()

  const filter = shallowRef(list.filter({})) as ShallowRef<Filter>
  const keywordsOf = (filter: Partial<Filter>) => (filter as { keywords?: string }).keywords ?? ''
  /** The text in the search box, which counts once it is confirmed. */
  const typed = ref('')
  const isOpen = ref(!list.opens)

  const found = useSearchedList<Row, { filter: Filter, day?: string }, Answer>({
    ask: () => ({ filter: filter.value, day: list.isOfToday?.(filter.value) ? getYearMonthDate() : undefined }),
    load: (question, wanted) => list.load(question.filter, wanted),
    size: list.size,
  })
  /** The rows answer another question than the one that would be asked now. */
  let isOutdated = true
  let isScrollOwed = false
  /** The filter was changed from another page, and counts once this one shows again. */
  let isSearchOwed = false

  async function renew(ask: () => Promise<boolean>): Promise<boolean> {
    isOutdated = true
    const isAnswered = await ask()
    isOutdated &&= !isAnswered
    return isAnswered
  }

  /** The platform scrolls whatever page is on top. */
  function scrollToTop() {
    isScrollOwed = getCurrentPages().at(-1) !== page
    if (!isScrollOwed)
      uni.pageScrollTo({ scrollTop: 0, duration: 0 })
  }

  /** Counts from the next search on; until then the rows stay. */
  function change(changed: Partial<Filter> = {}) {
    filter.value = { ...filter.value, ...changed }
    isOutdated = true
  }

  /** Resolves with whether an answer has come, and no newer search has begun meanwhile. */
  async function search(changed?: Partial<Filter>): Promise<boolean> {
    isSearchOwed = false
    change(changed)
    const isAnswered = await renew(found.reload)
    if (isAnswered)
      scrollToTop()
    return isAnswered
  }

  function searchWords(keywords: string) {
    typed.value = keywords
    return search({ ...list.searched?.({ ...filter.value, keywords }), keywords } as object)
  }

  /** Loads again all the rows that are there: the list keeps its place, and after a deletion the next page skips nothing. */
  const refresh = () => renew(isOutdated ? found.reload : found.refresh)

  /** The next page, or the one that failed. */
  function next() {
    if (isOpen.value && found.loaded.value && !found.loading.value)
      isOutdated ? search() : found.next()
  }

  async function start() {
    // The request layer has shown the failure. The list does without, and the next start asks again.
    if (list.prepare)
      await list.prepare().catch(failure => console.warn('filters', failure))
    return !isClosed() && search()
  }

  function unfiltered(): Partial<Filter> {
    const words = 'keywords' in filter.value ? { keywords: '' } : {}
    return { ...words, ...list.cleared?.(filter.value) } as Partial<Filter>
  }

  /** An emptied filter would let in more. */
  const isNarrowed = computed(() => isNarrower(filter.value, { ...filter.value, ...unfiltered() }))

  function clearFilter() {
    change(unfiltered())
    typed.value = keywordsOf(filter.value)
  }

  /** The user has emptied the filter on its own page. Even if he then just goes back, the list is searched again, to show what its tabs say. */
  function clearAway() {
    clearFilter()
    isSearchOwed = true
  }

  const toFilterPage = list.filterPage && useHandOver(list.filterPage, search, clearAway)

  onLoad(async (address) => {
    filter.value = list.filter(address)
    typed.value = keywordsOf(filter.value)
    if (list.opens)
      isOpen.value = await list.opens(address)
    if (isOpen.value)
      start()
  })
  onShow(() => {
    if (isScrollOwed)
      scrollToTop()
    if (isSearchOwed)
      search()
  })
  onReachBottom(next)
  onPullDownRefresh(async () => {
    change(list.pulledDown?.(filter.value))
    await start()
    uni.stopPullDownRefresh()
  })

  for (const event of list.refreshEvents ?? []) {
    useNews(event, refresh)
  }
  // On the same day, only a refresh that has failed is repeated: what was changed on another page would still be missing.
  useNewDay(() => isOpen.value && start(), () => found.isKnown.value && found.hasFailed.value && !found.loading.value && refresh())

  const isEmpty = computed(() => !found.isSearching.value && !found.rows.value.length)
  const emptyCode = computed(() => isNarrowed.value && !found.failed.value ? EMPTY.narrowed : found.emptyCode.value)

  /** What the button of an empty page does: it tries again, or empties the filter. */
  function fill() {
    if (emptyCode.value === EMPTY.narrowed)
      clearFilter()
    return start()
  }

  return {
    ...found,
    filter,
    typed,
    isOpen,
    /** The list loads, and has no rows to show meanwhile: the page shows placeholders. */
    isSkeleton: computed(() => found.isSearching.value && !found.rows.value.length),
    isEmpty,
    /** For `pub-page`, with `fill` for its button. */
    emptyCode,
    fill,
    /** The filter narrows the list down, apart from the words of the search. */
    isFiltered: computed(() => isNarrower({ ...filter.value, keywords: '' }, { ...filter.value, ...unfiltered() })),
    start,
    change,
    clearAway,
    search,
    searchWords,
    /** From the first page on, without scrolling. */
    reload: () => renew(found.reload),
    refresh,
    next,
    openFilter: () => toFilterPage?.(filter.value),
    back,
  }
}
