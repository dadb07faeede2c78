import type { OfferedGoods, OfferedGoodsFilter, StockCondition } from '@/api/bill'
import type { Page, PageQuery } from '@/common/utils/request'
import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { onUnload } from '@dcloudio/uni-app'
import { omit } from 'es-toolkit'
import { computed, markRaw, proxyRefs, shallowRef } from 'vue'
import { debounce } from '@/common/utils/index'
import { isNarrower } from '@/common/utils/validate'
import { EMPTY } from '@/composables/emptyCodes'
import { useSearchedList } from '@/composables/useSearchedList'

/** What the goods are narrowed down by, as the filter page gets it and hands it back. */
export interface GoodsFilter {
  keywords: string
  /** An entry of the dictionary "query_type". */
  queryType: number
  queryTypeName: string
  brands: SelectorOption[]
  kinds: TreeChoice[]
  stockQuery: StockCondition
  /** 1 new goods, 4 goods with flavours. */
  labels: number[]
}

export function noFilter(): GoodsFilter {
  return { keywords: '', queryType: 10, queryTypeName: '全部', brands: [], kinds: [], stockQuery: false, labels: [] }
}

/** Ids of the brands to choose from, joined by commas: the bill's `own`, if it has any, or those of the chosen categories. */
export function kindBrandIds({ kinds }: GoodsFilter, own: SelectorOption[] = []): string {
  return (own.length ? own.map(({ id }) => id) : kinds.flatMap(({ relationBrands = [] }) => relationBrands)).join(',')
}

const PAGE = 10

export type GoodsSource = (query: PageQuery<OfferedGoodsFilter>) => Promise<Page<OfferedGoods>>

/** The goods on offer, and what the user looks for among them. `fixed` is what every request carries. */
export function useGoodsSearch(source: GoodsSource, fixed: () => OfferedGoodsFilter) {
  const filter = shallowRef(noFilter())

  function currentQuestion() {
    const { brands, kinds, ...rest } = filter.value
    return {
      ...rest,
      ...fixed(),
      brandIds: brands.map(({ id }) => String(id)),
      goodsKindsIds: kinds.map(({ id }) => id),
    }
  }

  const list = useSearchedList<OfferedGoods, ReturnType<typeof currentQuestion>>({
    ask: currentQuestion,
    size: PAGE,
    async load(data, page) {
      const answer = await source({ data, page: { ...page, orders: [] } })
      // Vue needn't watch them: there can be hundreds, and nobody changes them.
      answer?.records?.forEach(markRaw)
      return answer
    },
  })

  const searchSoon = debounce((keywords: string) => search(keywords))
  onUnload(searchSoon.cancel)

  /** Changes the filter and looks again. */
  function narrow(change: Partial<GoodsFilter> = {}) {
    searchSoon.cancel()
    filter.value = { ...filter.value, ...change }
    uni.pageScrollTo({ scrollTop: 0, duration: 0 })
    return list.reload()
  }

  /** Searches all goods, without the other filters: one that the user has forgotten could hide what he looks for. */
  function search(keywords: string) {
    return narrow({ ...noFilter(), keywords })
  }

  /** Why the list is empty, if it is. */
  const emptyCode = computed(() => isNarrower(filter.value, noFilter()) ? EMPTY.narrowed : EMPTY.noRecords)
  /** Whether there are other filters than the scope and the keywords, which the page shows anyway. */
  const isFiltered = computed(() => isNarrower(omit(filter.value, ['keywords', 'queryType', 'queryTypeName']), {}))

  /** The goods found stay. */
  function forgetKeywords() {
    searchSoon.cancel()
    filter.value = { ...filter.value, keywords: '' }
  }

  return proxyRefs({ ...list, filter, emptyCode, isFiltered, narrow, search, searchSoon, forgetKeywords })
}

export type GoodsSearch = ReturnType<typeof useGoodsSearch>
