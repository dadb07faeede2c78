import type { BillKind } from '../../core/types'
import type { Bill, Line } from '@/api/bill'
import { proxyRefs, ref, shallowRef } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { canOpen, navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { usePageResult } from '@/composables/usePageResult'
import { getRelatedLines } from '../../trade/reprice'

/** Asks the server which goods come along with those on the bill, and shows them to the user. */
export function useRelatedGoods(kind: BillKind, currentBill: () => Bill) {
  const { expect } = usePageResult()
  const offered = shallowRef<Line[]>([])
  const isOpen = ref(false)
  let isAsking = false
  let answer: (lines?: Line[]) => void = () => {}

  /** The lines to take over, often none. Nothing when the user declines, or when the server can't tell. */
  async function ask(): Promise<Line[] | undefined> {
    if (isAsking)
      return undefined
    isAsking = true
    loading('查询中')
    try {
      const bill = currentBill()
      // Lines that came from another bill have brought theirs along.
      const lines = bill.billDetail.filter(({ busiOrderGoodsId }) => !busiOrderGoodsId)
      offered.value = await getRelatedLines(lines, { billId: bill.id, partyId: bill.customerId ?? '' }, kind)
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('related goods', failure)
      return undefined
    }
    finally {
      isAsking = false
      hideLoading()
    }
    if (!offered.value.length)
      return []
    isOpen.value = true
    return new Promise(resolve => answer = resolve)
  }

  function close(isTaken: boolean) {
    isOpen.value = false
    answer(isTaken ? offered.value : undefined)
    answer = () => {}
  }

  const canEdit = canOpen(kind.pages.lineEditor)

  function edit(line: Line) {
    if (!canEdit)
      return
    storage.set(kind.keys.line, line)
    storage.set(kind.keys.data, currentBill())
    expect<Line[]>(kind.events.lineEdited, ([edited]) => {
      if (edited)
        offered.value = offered.value.map(other => other === line ? edited : other)
    })
    navigateTo(`${kind.pages.lineEditor}?isEdit=true`)
  }

  return proxyRefs({ offered, isOpen, ask, close, edit })
}

export type RelatedGoods = ReturnType<typeof useRelatedGoods>
