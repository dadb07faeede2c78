import type { Ref } from 'vue'
import type { SelectorList } from './list'
import type { Choosable, SelectorParams } from './params'
import type { Category } from '@/api/category'
import type { RecordFilter } from '@/api/lists'
import type { Order, PageQuery } from '@/common/utils/request'
import { onUnload } from '@dcloudio/uni-app'
import { delay, pick } from 'es-toolkit'
import { computed, ref, shallowRef } from 'vue'
import { debounce } from '@/common/utils/index'
import { getLocation } from '@/common/utils/location'
import { useSearchedList } from '../useSearchedList'

/** A phone may take half a minute to find out where it is; nobody waits that long for a list. */
const POSITION_PATIENCE = 3000

/** A list of records with what was searched for, chosen in its filters, and sorted by. */
export function useFilteredList<Row extends Choosable, Filter extends RecordFilter>(
  declared: Readonly<Ref<SelectorList<Row, Filter>>>,
  params: Readonly<Ref<SelectorParams>>,
  searchesWhileTyping: () => boolean,
) {
  const keywords = ref('')
  const categories = shallowRef<Category[]>([])
  const brands = shallowRef<Choosable[]>([])
  /** Without a position the order by distance is shown as chosen, but the server isn't asked for it. */
  const order = shallowRef({ shown: [] as Order[], sent: [] as Order[], isChosen: false })
  let position: { longitude?: string | number, latitude?: string | number } = {}

  function currentQuestion() {
    const { fixed, categories: tree, brands: brand } = declared.value
    const { defaultQueryParam, isRelated } = params.value
    const data = {
      status: null,
      keywords: keywords.value,
      ...position,
      ...fixed,
      ...categories.value.length ? tree?.filter(categories.value) : {},
      ...brands.value.length ? brand?.filter(brands.value) : {},
      ...defaultQueryParam,
      ...isRelated ? { mainGoodsId: 0 } : {},
    }
    return { data: data as unknown as Filter, orders: order.value.sent }
  }

  const list = useSearchedList<Row, ReturnType<typeof currentQuestion>>({
    ask: currentQuestion,
    load({ data, orders }, page) {
      const query: PageQuery<Filter> = { data, page: { ...page, ...orders.length ? { orders } : {} } }
      const { hasAll, isSubref } = params.value
      return declared.value.load(query, { hasAll: hasAll ? 1 : 0, isSubref: Boolean(isSubref) }, params.value)
    },
  })

  /** When further records can't be loaded, the list is shown empty. Once they can, all of it is shown again. */
  const rows = computed(() => list.failed.value ? [] : list.rows.value)

  const searchSoon = debounce(() => search())
  onUnload(searchSoon.cancel)

  function search() {
    searchSoon.cancel()
    uni.pageScrollTo({ scrollTop: 0, duration: 0 })
    return list.reload()
  }

  /** The next page, or the one that failed. */
  function next() {
    return list.hasFailed.value ? list.reload() : list.next()
  }

  function setOrder(orders: Order[], isChosen = false) {
    order.value = { shown: orders, sent: orders, isChosen }
  }

  function nearestOrder() {
    return [declared.value.nearest ?? []].flat() as Order[]
  }

  /** Clears the filters and the order that the user has chosen. The opener's filters stay, and an order by distance holds again. */
  function reset() {
    categories.value = []
    brands.value = []
    setOrder(nearestOrder())
  }

  /** The search key searches everything: filters that were forgotten in a panel would hide the match. */
  function searchAll() {
    reset()
    if (!declared.value.staysNearest)
      setOrder([])
    return search()
  }

  function chooseCategories(chosen: Category[]) {
    categories.value = chosen
    return search()
  }

  function chooseBrands(chosen: Choosable[]) {
    brands.value = chosen
    return search()
  }

  function chooseOrder(orders: Order[]) {
    setOrder(orders, orders.length > 0)
    return search()
  }

  function type(text: string) {
    keywords.value = text
    if (searchesWhileTyping())
      searchSoon()
  }

  function clearKeywords() {
    keywords.value = ''
    return search()
  }

  async function takePosition() {
    const fix = await getLocation()
    if (!fix)
      return
    position = pick(fix, ['longitude', 'latitude'])
    // A position that comes after the first search counts from the next one on.
    if (!order.value.sent.length && !order.value.isChosen)
      order.value = { ...order.value, sent: order.value.shown }
  }

  async function start() {
    if (declared.value.nearest) {
      order.value = { shown: nearestOrder(), sent: [], isChosen: false }
      await Promise.race([takePosition(), delay(POSITION_PATIENCE)])
    }
    return list.reload()
  }

  /** Begins again with another kind of records. */
  function restart() {
    list.clear()
    keywords.value = ''
    reset()
    return search()
  }

  return {
    ...list,
    rows,
    next,
    keywords,
    categories,
    brands,
    order,
    search,
    type,
    searchAll,
    clearKeywords,
    chooseCategories,
    chooseBrands,
    chooseOrder,
    /** Takes effect with the next search. */
    dropOrder: () => setOrder([]),
    reset,
    start,
    restart,
  }
}
