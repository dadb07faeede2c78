import type { StockLine } from '@/api/stockModel'
import { computed } from 'vue'
import * as api from '@/api/stockTaking'
import { typedKey, useInProgress } from '@/bills/kinds/stock/inProgress'
import { openDraft } from '@/store/drafts'
import { counts } from './constants'
import { excludedOf, withCounted, withExcluded } from './count'

/** The count in progress, for each page of its chain. */
export function useCount() {
  const working = useInProgress(counts)
  const { bill, draft, change } = working

  /** Drawn once: should an answer be lost, the next try sends the same count. */
  async function ensureId(): Promise<string> {
    if (!bill.value!.id) {
      const { id, billId = id } = await api.create()
      // What waits on the page of goods is kept under the id of its count, which was empty.
      const typed = openDraft(typedKey(draft.value!))
      if (typed)
        typed.bill.id = billId + typed.bill.id
      typed?.write()
      change({ id: billId })
      draft.value!.write()
    }
    return bill.value!.id
  }

  return {
    ...working,
    ensureId,
    excluded: computed(() => bill.value ? excludedOf(bill.value) : []),
    put: (lines: StockLine[]) => change(withCounted(bill.value!, lines)),
    exclude: (lines: StockLine[]) => change(withExcluded(bill.value!, lines)),
  }
}

export type CountInProgress = ReturnType<typeof useCount>
