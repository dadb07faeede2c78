import type { BodyPage } from '../constants'
import type { BillFilter, FilterPage } from '@/bills/list/filter'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import { idsOf } from '@/bills/list/filter'
import { storage } from '@/common/utils/storage'
import { useHandOver } from '@/composables/useHandOver'

const cleared = 'searchClear'

export const LIST_FILTER: FilterPage = { page: '/pages/delivery/screen/list-screen', key: 'DeliveryListScreenQuery', event: 'listFilterBack', cleared }

export const MY_LIST_FILTER: FilterPage = { page: '/pages/delivery/screen/myList-screen', key: 'DeliveryMyListScreenQuery', event: 'myListFilterBack', cleared }

export const bodyFilterKey = (pageType: BodyPage) => `delivery${pageType}screenquery`

export const bodyFilter = (key: string): FilterPage => ({ page: '/pages/delivery/screen/publicInfo-screen', key, event: 'infoFilterBack', cleared })

/** The list keeps its filter until a new one is confirmed: emptying the filter page isn't enough. */
export function useFilterPage(filterPage: FilterPage, take: (filter: BillFilter) => void) {
  return useHandOver(filterPage, (filter) => {
    storage.remove(filterPage.key)
    take(filter)
  })
}

export function periodOf({ type, range, customDate: [beginTime, endTime] }: DateSelection) {
  return range ? { dateType: type, dateRangeKind: range, beginTime, endTime } : {}
}

/** What both lists of deliveries are narrowed down by. 0 is a bound too. */
export function listQuestionOf({ keywords, chosen, amount }: BillFilter) {
  const bound = (typed: number | string) => typed === '' || Number.isNaN(Number(typed)) ? undefined : Number(typed)
  return { keywords, ...idsOf(chosen), minAmount: bound(amount.lowValue), maxAmount: bound(amount.highValue) }
}
