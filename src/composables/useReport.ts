import type { Ref } from 'vue'
import type { ListPage } from './useListPage'
import type { PageNumber } from './usePagedList'
import type { ReportPage, ReportRows, ReportTask } from '@/api/reportTask'
import type { Order } from '@/common/utils/request'
import { computed, ref, shallowRef } from 'vue'
import { getReportList, submitReportTask } from '@/api/reportTask'
import { useLatest } from './useLatest'
import { useListPage } from './useListPage'

export type ReportTotals = ReportPage<unknown>['aggregate']

export interface PagedReport<Row, Filter> extends Omit<ListPage<Row, Filter>, 'load'> {
  /** The report's code and condition. */
  task: (filter: Filter) => ReportTask
  orders?: (filter: Filter) => Order[]
  /** What the requests for pages carry besides the task's id. */
  paging?: Pick<ReportRows, 'fromApp'>
  /** Filters or sorts the rows that the server has sent, before they are shown. */
  rowsOf?: (records: Row[], filter: Filter) => Row[]
}

/** A list page on a report: the server works out a new task for every question, and its pages are read by its id. */
export function useReport<Row, Filter extends object>(report: PagedReport<Row, Filter>) {
  /** The answer to the task itself, with the rows that its `pageSize` asked for. */
  const whole = shallowRef<ReportPage<Row>>()
  let latest: { task: ReportTask, answer: Promise<ReportPage<Row>> }

  async function load(filter: Filter, page: PageNumber): Promise<ReportPage<Row>> {
    if (page.current === 1) {
      const task = report.task(filter)
      latest = { task, answer: submitReportTask<Row>(task) }
    }
    const asked = latest
    const worked = await asked.answer
    const taskId = worked?.aggregate?.taskId
    // Without an id there are no pages to read: the rows of the task are all there is.
    const found = taskId && asked === latest
      ? await getReportList<Row>({
          data: { reportCode: asked.task.code, taskId, ...report.paging },
          page: { ...page, orders: report.orders?.(filter) ?? [] },
        })
      : { ...worked, records: page.current === 1 ? worked?.records : [], total: worked?.total ?? worked?.records?.length ?? 0, pages: 1 }
    if (asked === latest)
      whole.value = worked
    const records = found?.records ?? []
    return { ...found, records: report.rowsOf?.(records, filter) ?? records, aggregate: { ...worked?.aggregate, ...found?.aggregate } }
  }

  const list = useListPage<Row, Filter, ReportPage<Row>>({ ...report, load })

  return {
    ...list,
    whole: computed(() => list.answer.value && whole.value),
    totals: computed<ReportTotals>(() => list.answer.value?.aggregate ?? {}),
  }
}

/** A report whose rows all come with its task. A failure leaves the earlier rows, and sets `failed`; `isKnown` tells whether any answer has come yet. */
export function useWholeReport<Row>(task: () => ReportTask) {
  const rows = shallowRef([]) as Ref<Row[]>
  const totals = shallowRef<ReportTotals>({})
  const isKnown = ref(false)
  const { ask, ...state } = useLatest()

  function load(): Promise<boolean> {
    return ask(() => submitReportTask<Row>(task()), (answer) => {
      rows.value = answer?.records ?? []
      totals.value = answer?.aggregate ?? {}
      isKnown.value = true
    })
  }

  function forget() {
    rows.value = []
    totals.value = {}
    isKnown.value = false
  }

  return { ...state, isKnown, rows, totals, load, forget }
}
