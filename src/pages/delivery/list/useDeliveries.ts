import type { DeliveryRow } from '@/api/delivery'
import type { BillFilter, FilterHandOver, FilterPage } from '@/bills/list/filter'
import type { ListPage } from '@/composables/useListPage'
import { pick } from 'es-toolkit'
import { computed, proxyRefs } from 'vue'
import { noFilter } from '@/bills/list/filter'
import { useListPage } from '@/composables/useListPage'
import { useFilterPage } from '../screen/filters'

/** A list of deliveries. After a failure it is empty: nobody is to set off on a delivery that may be out of date. */
export function useDeliveries<Filter extends BillFilter>(list: ListPage<DeliveryRow, Filter>, filterPage: FilterPage) {
  const found = useListPage<DeliveryRow, Filter>({
    cleared: ({ chosen }) => ({ ...pick(noFilter(''), ['amount', 'switches']), chosen: pick(chosen, ['state']) }) as Partial<Filter>,
    ...list,
  })
  const rows = computed(() => found.hasFailed.value ? [] : found.rows.value)
  const toFilterPage = useFilterPage(filterPage, ({ chosen, amount }) => found.search({ chosen, amount } as Partial<Filter>))

  return proxyRefs({
    ...found,
    rows,
    isSkeleton: computed(() => found.isSearching.value && !rows.value.length),
    isEmpty: computed(() => !found.isSearching.value && !rows.value.length),
    openFilter: (states: FilterHandOver['states'] = []) => toFilterPage({ filter: found.filter.value, dateKinds: [], states }),
  })
}

export type Deliveries = Pick<ReturnType<typeof useDeliveries>, 'rows' | 'state' | 'emptyCode' | 'isSkeleton' | 'isEmpty' | 'isSearching' | 'fill' | 'next'>
