import type { StockLine } from '@/api/stockModel'
import { computed, toRaw } from 'vue'
import * as api from '@/api/stockTaking'
import { useInProgress } from '@/bills/kinds/stock/inProgress'
import { isTyped } from '@/bills/kinds/stock/lines'
import { counts } from './constants'
import { excludedOf, withCounted, withExcluded } from './count'

/** The count in progress, for each page of its chain. */
export function useCount() {
  const working = useInProgress(counts)
  const { bill, draft, lines, change, holdsGoods } = working
  const entered = computed(() => toRaw(bill.value?.entered)?.filter(isTyped) ?? [])

  /** Gets the count's id from the server, only once: after a lost answer, the next try sends the same count and not a second one. */
  async function ensureId(): Promise<string> {
    if (!bill.value!.id) {
      const { id, billId = id } = await api.create()
      change({ id: billId })
      draft.value!.write()
    }
    return bill.value!.id
  }

  return {
    ...working,
    ensureId,
    /** With the goods that have a quantity, but are still among the uncounted ones. */
    linesAndEntered: computed(() => [...lines.value, ...entered.value]),
    holdsGoods: () => holdsGoods() || entered.value.length > 0 || Boolean(bill.value?.codes?.length),
    excluded: computed(() => bill.value ? excludedOf(bill.value) : []),
    put: (lines: StockLine[]) => change(withCounted(bill.value!, lines)),
    exclude: (lines: StockLine[]) => change(withExcluded(bill.value!, lines)),
  }
}

export type CountInProgress = ReturnType<typeof useCount>
