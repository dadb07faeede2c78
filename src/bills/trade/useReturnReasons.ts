import type { BillKind } from '../core/types'
import type { Line } from '@/api/bill'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { usePageResult } from '@/composables/usePageResult'
import { COMPLETE_REASON_CALLBACK, COMPLETE_REASON_GOODS_LIST, COMPLETE_REASON_PAGE } from '../lines/reasons'

/** Goods don't come back without a reason. */
export function useReturnReasons({ needsReason }: Pick<BillKind, 'needsReason'>, changed: () => void) {
  const { expect } = usePageResult()

  /** Whether all reasons are there. Missing ones are asked for on a page of their own, which fills them in. */
  return function areReasonsComplete(lines: Line[]): boolean {
    const missing = lines.filter(line => needsReason(line) && !line.returnReason)
    if (!missing.length)
      return true
    storage.set(COMPLETE_REASON_GOODS_LIST, missing)
    expect<Line[]>(COMPLETE_REASON_CALLBACK, (answered) => {
      for (const { id, returnReason, remarks } of answered) {
        const line = lines.find(line => line.id === id)
        if (line)
          Object.assign(line, { returnReason, remarks })
      }
      changed()
    })
    navigateTo(COMPLETE_REASON_PAGE)
    return false
  }
}
