import type { PagedReport, ReportTotals } from '@/composables/useReport'
import { computed, onBeforeUnmount, watch } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { useReport } from '@/composables/useReport'

interface ReportList<Row, Filter> extends PagedReport<Row, Filter> {
  /** The report counts as empty if the server's answer has no task id. */
  needsTaskId?: boolean
  /** A loading mask covers the page while the first rows are on their way. */
  isMasked?: boolean
}

/** A report whose headings follow the filter: during a search, and after a failed one, it doesn't show the earlier rows and totals under them. */
export function useReportList<Row, Filter extends object>(report: ReportList<Row, Filter>) {
  const list = useReport(report)

  if (report.isMasked) {
    const isWaiting = computed(() => list.isSearching.value && list.loading.value)
    watch(isWaiting, waits => waits ? loading() : hideLoading())
    onBeforeUnmount(() => isWaiting.value && hideLoading())
  }

  const isKnown = computed(() => !list.isSearching.value && !list.hasFailed.value)
  const counts = computed(() => isKnown.value && (!report.needsTaskId || Boolean(list.totals.value.taskId)))
  const rows = computed(() => counts.value ? list.rows.value : [])

  return {
    ...list,
    rows,
    isKnown,
    total: computed(() => isKnown.value ? Number(counts.value && list.total.value) : undefined),
    totals: computed<ReportTotals>(() => counts.value ? list.totals.value : {}),
    isEmpty: computed(() => !list.isSearching.value && !rows.value.length),
  }
}
