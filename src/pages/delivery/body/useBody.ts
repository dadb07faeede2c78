import type { OwnButtons } from '../bar/useBar'
import type { BodyPage } from '../constants'
import type { Delivery, DeliveryLine, DeliveryStatsInfo } from '@/api/delivery'
import type { BillFilter } from '@/bills/list/filter'
import { onPullDownRefresh } from '@dcloudio/uni-app'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { deliveryDetailStatsInfo, getByid, getDetailQuery } from '@/api/delivery'
import { idsOf, noFilter } from '@/bills/list/filter'
import { isNarrower } from '@/common/utils/validate'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'
import { EMPTY } from '@/composables/emptyCodes'
import { useLatest } from '@/composables/useLatest'
import { useNews } from '@/composables/useNews'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useBar } from '../bar/useBar'
import { ON_THE_ROAD, REFRESH_EVENTS } from '../constants'
import { bodyFilter, bodyFilterKey, periodOf, useFilterPage } from '../screen/filters'
import { backToInfo, getRefreshAll, useStatus } from '../status'

/** A delivery with its bills, on one of the three pages that show it. */
export function useBody(pageType: BodyPage, own?: OwnButtons) {
  const delivery = shallowRef<Delivery>()
  const totals = shallowRef<DeliveryStatsInfo>({})
  const lines = shallowRef<DeliveryLine[]>([])
  const keywords = ref('')
  const isStrict = ref(false)
  let id = ''
  const filter = shallowRef<BillFilter>()
  const isFiltered = computed(() => isNarrower(filter.value, noFilter('', BUSINESS_DATE.value)))
  const isNarrowed = () => isFiltered.value || Boolean(keywords.value)

  // Two, because a pull-down loads the delivery and searches its bills at once: with one, the second question would cancel the first.
  const header = useLatest()
  const found = useLatest()

  /** Loads the delivery. Resolves with nothing if that fails, or if it has been asked for again meanwhile. */
  async function readHeader(): Promise<Delivery | undefined> {
    const isAnswered = await header.ask(() => Promise.all([getByid({ id }), deliveryDetailStatsInfo(id)]), ([read, sums]) => {
      delivery.value = read ?? undefined
      totals.value = sums ?? {}
    })
    if (!isAnswered && !header.loading.value) {
      found.cancel()
      delivery.value = undefined
      lines.value = []
    }
    return isAnswered ? delivery.value : undefined
  }

  /** Loads and shows the bills that match the search and the filter. Resolves with whether it could. */
  async function find(): Promise<boolean> {
    const query = {
      saleDeliveryId: id,
      keywords: keywords.value,
      ...filter.value && { ...periodOf(filter.value.date), ...idsOf(filter.value.chosen), minAmount: filter.value.amount.lowValue, maxAmount: filter.value.amount.highValue },
      bills: (delivery.value?.billDetail ?? []).map(({ id, billType }) => ({ billId: id, billType })),
    }
    const isAnswered = await found.ask(() => getDetailQuery(query), answer => lines.value = answer ?? [])
    if (!isAnswered && found.failed.value && !found.loading.value)
      lines.value = []
    return isAnswered
  }

  async function search() {
    if (await find())
      uni.pageScrollTo({ scrollTop: 0, duration: 0 })
  }

  /** The cards stand until the new ones are here: the driver keeps his place among them. */
  async function load() {
    found.cancel()
    const read = id ? await readHeader() : undefined
    if (read && isNarrowed())
      await find()
    else if (read)
      lines.value = read.billDetail ?? []
  }

  async function refresh() {
    if (!delivery.value)
      return load()
    const [read] = await Promise.all([readHeader(), search()])
    if (read && read.billState !== ON_THE_ROAD && pageType !== 'info' && backToInfo())
      getRefreshAll(['info', 'myList'])
  }

  onLoad((query) => {
    id = query.id ?? ''
    isStrict.value = query.strictMode === 'true'
    load()
  })
  onPullDownRefresh(() => refresh().finally(() => uni.stopPullDownRefresh()))
  useNews(REFRESH_EVENTS[pageType], load)

  const filterKey = bodyFilterKey(pageType)
  const toFilterPage = useFilterPage(bodyFilter(filterKey), (chosen) => {
    filter.value = chosen
    search()
  })

  const emptyCode = computed(() => {
    if (found.failed.value)
      return EMPTY.failed
    return header.emptyCode.value || (isNarrowed() ? EMPTY.narrowed : EMPTY.noRecords)
  })

  /** What the button of an empty page does. */
  function fill() {
    if (found.failed.value)
      return search()
    if (emptyCode.value !== EMPTY.narrowed)
      return load()
    keywords.value = ''
    filter.value = undefined
    return search()
  }

  const status = useStatus()

  return proxyRefs({
    pageType,
    delivery,
    totals,
    lines,
    keywords,
    type: (text: string) => keywords.value = text,
    isLoading: computed(() => header.loading.value || found.loading.value),
    emptyCode,
    isFiltered,
    fill,
    status,
    ...useBar(pageType, () => isStrict.value ? undefined : delivery.value, status, own),
    load,
    search,
    openFilter: () => toFilterPage({ filter: filter.value ?? noFilter('', BUSINESS_DATE.value), dateKinds: [], states: [] }, `storageKey=${filterKey}`),
    back: useWayOut().back,
  })
}

export type Body = ReturnType<typeof useBody>
