import type { StockLine } from '@/api/stockModel'
import { computed, toRaw } from 'vue'
import * as api from '@/api/stockTaking'
import { useInProgress } from '@/bills/kinds/stock/inProgress'
import { counts } from './constants'
import { withCounted, withExcluded } from './count'

/** The count in progress, for each page of its chain. */
export function useCount() {
  const working = useInProgress(counts)
  const { bill, draft, change } = working

  /** Drawn once: should an answer be lost, the next try sends the same count. */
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
    excluded: computed(() => toRaw(bill.value?.takingNotBillDetail) ?? []),
    put: (lines: StockLine[]) => change(withCounted(bill.value!, lines)),
    exclude: (lines: StockLine[]) => change(withExcluded(bill.value!, lines)),
  }
}

export type CountInProgress = ReturnType<typeof useCount>
