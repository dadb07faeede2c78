import type { PickingTask, TaskFilter } from '@/api/picking'
import type { PlainNews } from '@/common/utils/news'
import { computed, proxyRefs } from 'vue'
import { getTaskList } from '@/api/picking'
import { getDictsByCode } from '@/common/utils/auth'
import { useListPage } from '@/composables/useListPage'

interface TaskList {
  /** The states that get a tab; every state if this is left out. */
  states?: number[]
  fixed?: Partial<TaskFilter>
  refreshEvents?: PlainNews[]
  /** Called whenever the first page of a state has been read. */
  opened?: (state: number, tasks: PickingTask[]) => void
}

/** Picking tasks, a state at a time. */
export function useTasks({ states, fixed, refreshEvents, opened }: TaskList) {
  const tabs = (getDictsByCode('picking_task_status') ?? [])
    .map(({ itemText, itemValue }) => ({ text: itemText, state: Number(itemValue) }))
    .filter(({ state }) => states?.includes(state) ?? true)

  const found = useListPage<PickingTask, { keywords: string, state: number }>({
    filter: () => ({ keywords: '', state: tabs[0]?.state }),
    refreshEvents,
    async load({ keywords, state }, page) {
      const records = (await getTaskList({ data: { keywords, pickingTaskStatus: [state], ...fixed }, page }))?.records ?? []
      if (page.current === 1)
        opened?.(state, records)
      // Only a page that isn't full tells that the list has ended.
      const total = (page.current - 1) * page.size + records.length + (records.length < page.size ? 0 : 1)
      return { records, total, pages: 0 }
    },
  })

  return proxyRefs({ ...found, tabs, tab: computed(() => tabs.findIndex(({ state }) => state === found.filter.value.state)) })
}

export type Tasks = ReturnType<typeof useTasks>
