import type { FeeDrillDown, FeeFilter } from './fees'
import { RANGE } from '@/common/utils/dateRange'
import { readJson } from '@/common/utils/json'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useReportList } from '../useReportList'
import { FEE_REPORT, feeCondition, TREND_KEY } from './fees'

/** The tree of all fees, or the bills of the item that the page's address names. */
export function useFeeReport<Row>(type: 'total' | 'detail') {
  const list = useReportList<Row, FeeFilter>({
    filter({ query }) {
      const { id = '', name = '', queryData } = readJson<FeeDrillDown>(query) ?? {}
      return {
        period: { kind: queryData?.dateRangeKind ?? RANGE.THIS_MONTH, days: queryData?.daterange },
        treeLevel: 2,
        item: type === 'detail' ? { id, name } : undefined,
      }
    },
    task: filter => ({ code: `${FEE_REPORT}.${filter.item ? 'detail' : 'aggr'}`, condition: feeCondition(filter) }),
    size: 999999,
    needsTaskId: true,
    isMasked: true,
  })

  function openTrend() {
    const { item } = list.filter.value
    storage.set(TREND_KEY, feeCondition(list.filter.value))
    navigateTo(`/pages/report/feeTotal/trend${item ? `?xName=${encodeURIComponent(item.name)}` : ''}`)
  }

  return { ...list, openTrend }
}

export type FeeReport = Omit<ReturnType<typeof useFeeReport<unknown>>, 'whole' | 'answer'>
