import type { FilterHandOver } from './filter'
import { proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { goBack } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { FILTER_EVENTS, noFilter } from './filter'

/** The full filter of a list of bills. The list takes it over when it is confirmed. */
export function useListFilter({ filterKey, range }: { filterKey: string, range: string }) {
  const filter = ref(noFilter(range))
  const offered = shallowRef<Pick<FilterHandOver, 'dateKinds' | 'states'>>({ dateKinds: [], states: [] })

  onLoad(() => {
    const handedOver = storage.get<FilterHandOver>(filterKey)
    if (!handedOver)
      return
    filter.value = handedOver.filter
    offered.value = handedOver
  })

  /** The list is emptied of its filter at once, also when the user goes back without a new one. */
  function reset() {
    filter.value = noFilter(range)
    uni.$emit(FILTER_EVENTS.cleared)
  }

  const { leave } = useWayOut()

  return proxyRefs({
    filter,
    offered,
    reset,
    confirm: () => uni.$emit(FILTER_EVENTS.confirmed, toRaw(filter.value)),
    back: () => leave(() => goBack()),
  })
}

export type ListFilterPage = ReturnType<typeof useListFilter>
