import type { Count } from './count'
import type { StockLine } from '@/api/stockModel'
import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { getUninventoryGoodsList } from '@/api/stockTaking'
import { useLatest } from '@/composables/useLatest'
import { isWhole } from './count'
import { uncountedLine } from './utils'

/** All goods in the warehouse, for a count of the whole warehouse; none for a partial one. */
export function useUncounted(count: () => Count | undefined) {
  const { ask, cancel, loading, failed } = useLatest()
  const stock = shallowRef<StockLine[]>([])
  /** The ids of ticked goods. They are kept while the user looks at the other lists. */
  const ticks = shallowReactive(new Set<unknown>())

  const warehouseId = computed(() => {
    const bill = count()
    return bill && isWhole(bill) ? bill.warehouseId : undefined
  })

  function load() {
    const id = warehouseId.value
    cancel()
    stock.value = []
    ticks.clear()
    if (id)
      ask(() => getUninventoryGoodsList(id), records => stock.value = (records ?? []).map(uncountedLine))
  }
  watch(warehouseId, load, { immediate: true })

  return { stock, ticks, load, loading, failed }
}
