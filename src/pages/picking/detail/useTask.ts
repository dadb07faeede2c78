import type { PickingTask, TaskLine } from '@/api/picking'
import type { PlainNews } from '@/common/utils/news'
import { isEqual, omit } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { cancelTask, getTaskDetail, statrPick } from '@/api/picking'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useLatest } from '@/composables/useLatest'
import { useTicks } from '@/composables/useTicks'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { isInState, TASK_STATE } from '../tasks'

const unticked = (lines: TaskLine[]) => lines.map(line => omit(line, ['isPickingFinish']))

/** One picking task with its lines. `refreshEvent` tells the list that it has changed, `loaded` hears of every answer. */
export function useTask(refreshEvent: PlainNews, loaded?: (task: PickingTask) => void) {
  const task = shallowRef<PickingTask>()
  /** Kept without their ticks, so that the records stay the same from one answer to the next, and a tick redraws a single row. */
  const lines = shallowRef<TaskLine[]>([])
  const ticks = useTicks(() => lines.value, ({ id }) => id)
  const typed = ref('')
  const keywords = ref('')
  let id = ''

  const shown = computed(() => lines.value.filter(({ goodsName, barcode, goodsSpecs }) =>
    !keywords.value || [goodsName, barcode, goodsSpecs].some(text => text?.includes(keywords.value))))

  const { ask, loading, emptyCode } = useLatest()
  const { write } = useWrite()

  function take(read: PickingTask | null) {
    const readLines = read?.billDetail ?? []
    task.value = read ?? undefined
    if (!isEqual(unticked(readLines), lines.value))
      lines.value = unticked(readLines)
    readLines.forEach(line => ticks.tick(line, Boolean(line.isPickingFinish)))
    if (read)
      loaded?.(read)
  }

  const load = () => ask(() => getTaskDetail({ id }), take)

  onLoad((query) => {
    id = query.id ?? ''
    if (id)
      load()
  })

  /** Shows the new state at once, also if the task can't be read again. */
  function reach(pickingTaskStatus: number) {
    task.value = { ...task.value!, pickingTaskStatus }
    return load()
  }

  /** Sends a step that takes the task to `state`. */
  function move(state: number, send: () => Promise<unknown>, title?: string, landed = isInState(id, state)) {
    return write({
      record: id,
      send,
      landed,
      done() {
        if (title)
          toast(title)
        reach(state)
      },
      tells: [refreshEvent],
    })
  }

  async function cancel() {
    const content = `确定将${escapeHtml(task.value!.pickingTaskNo)}取消拣货吗？`
    if (!await askUser({ title: '系统提示', content }))
      return
    // The server decides which state follows.
    const landed = isInState(id, TASK_STATE.UNOWNED, TASK_STATE.WAITING, TASK_STATE.PICKING)
    await move(TASK_STATE.WAITING, () => cancelTask([{ billId: id }]), '操作成功', landed)
  }

  function search(text: string) {
    typed.value = keywords.value = text
  }

  return proxyRefs({
    task,
    lines,
    shown,
    typed,
    keywords,
    loading,
    emptyCode,
    picked: ticks.ticked,
    isTicked: ticks.isTicked,
    tick: ticks.tick,
    search,
    load,
    reach,
    start: () => move(TASK_STATE.PICKING, () => statrPick([id])),
    cancel,
  })
}

export type TaskPage = ReturnType<typeof useTask>
