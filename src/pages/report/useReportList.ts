import type { PagedReport, ReportTotals } from '@/composables/useReport'
import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { useReport } from '@/composables/useReport'

interface ReportList<Row, Filter> extends PagedReport<Row, Filter> {
  /** A task that comes without an id has no rows. */
  needsTaskId?: boolean
  /** A loading mask covers the page while the first rows are on their way. */
  isMasked?: boolean
}

/** A report whose headings change with the question: rows and totals stand only while they answer it. */
export function useReportList<Row, Filter extends object>(report: ReportList<Row, Filter>) {
  const list = useReport(report)
  const isAnswered = ref(false)
  watch(list.isSearching, isSearching => isAnswered.value = !isSearching && !list.failed.value, { flush: 'sync' })

  if (report.isMasked) {
    const isWaiting = computed(() => list.isSearching.value && list.loading.value)
    watch(isWaiting, waits => waits ? loading() : hideLoading())
    onBeforeUnmount(() => isWaiting.value && hideLoading())
  }

  const counts = computed(() => isAnswered.value && (!report.needsTaskId || Boolean(list.totals.value.taskId)))
  const rows = computed(() => counts.value ? list.rows.value : [])

  return {
    ...list,
    rows,
    total: computed(() => counts.value ? list.total.value : 0),
    totals: computed<ReportTotals>(() => counts.value ? list.totals.value : {}),
    isEmpty: computed(() => !list.isSearching.value && !rows.value.length),
    /** For `pub-page`: an empty page after a failure says nothing about the records. */
    emptyCode: computed(() => list.failed.value ? 1 : 0),
  }
}
