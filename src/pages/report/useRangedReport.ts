import type { ReportTask } from '@/api/reportTask'
import type { Period } from '@/components/public/range-buttons/period'
import { computed, shallowRef } from 'vue'
import { isCustom } from '@/components/public/range-buttons/period'
import { useNewDay } from '@/composables/useNewDay'
import { useWholeReport } from '@/composables/useReport'

/** A report without pages, for a period that the user chooses. After a failure, the mark goes back to the period of the figures still shown. */
export function useRangedReport<Row>(first: Period, task: (period: Period) => ReportTask) {
  const marked = shallowRef(first)
  /** The period of the figures shown. */
  const shown = shallowRef(first)
  const report = useWholeReport<Row>(() => task(marked.value))

  async function show(period = marked.value): Promise<boolean> {
    marked.value = period
    const isAnswered = await report.load()
    if (isAnswered)
      shown.value = period
    else if (!report.loading.value)
      marked.value = shown.value
    return isAnswered
  }

  useNewDay(() => {
    // Yesterday's figures must not pass for today's, so they go. Figures for dates that the user has chosen stay right.
    if (!isCustom(shown.value))
      report.forget()
    return show()
  })

  return {
    ...report,
    /** For `pub-page`: nothing has come, and nothing is on its way. */
    isMissing: computed(() => report.failed.value && !report.isKnown.value && !report.loading.value),
    marked,
    shown,
    show,
  }
}
