import type { StockLine } from '@/api/stockModel'
import { computed, toRaw } from 'vue'
import { useInProgress } from '@/bills/kinds/stock/inProgress'
import { counts } from './constants'
import { withCounted, withExcluded } from './count'

/** The count in progress, for each page of its chain. */
export function useCount() {
  const working = useInProgress(counts)
  const { bill, change } = working

  return {
    ...working,
    excluded: computed(() => toRaw(bill.value?.takingNotBillDetail) ?? []),
    put: (lines: StockLine[]) => change(withCounted(bill.value!, lines)),
    exclude: (lines: StockLine[]) => change(withExcluded(bill.value!, lines)),
  }
}

export type CountInProgress = ReturnType<typeof useCount>
