import type { CloudPrintRecord, TaskState } from '@/api/print'
import { pick } from 'es-toolkit'
import { cancelCloudRecord, refreshCloudRecord } from '@/api/print'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useWrite } from '@/composables/useWrite'
import { storedAs } from '@/composables/write'
import { ofTab } from '@/platform/tab-storage'

export const WAITING = 0
export const FAILED = 2
const CANCELLED = 3

/** Where the list leaves a record for the detail page. */
export const RECORD_KEY = ofTab('_cloudPrintRecordDetail')

/** What can be done about a waiting task. Both change the record that they are given. */
export function useTaskActions() {
  const { isBusy, attempt, write } = useWrite()

  function show(record: CloudPrintRecord, state: TaskState) {
    Object.assign(record, pick(state, ['printResult', 'printStatus', 'printStatusChs', 'printStatusName']))
    toast('成功')
  }

  async function refresh(record: CloudPrintRecord) {
    const state = isBusy.value ? undefined : await attempt(() => refreshCloudRecord(record.taskId))
    if (state)
      show(record, state)
  }

  async function cancel(record: CloudPrintRecord) {
    const { taskId } = record
    if (!await askUser({ title: '提示', content: '确定要取消该打印数据吗' }))
      return
    await write({
      record: taskId,
      send: () => cancelCloudRecord(taskId).then(() => refreshCloudRecord(taskId)),
      landed: storedAs(() => refreshCloudRecord(taskId), ({ printStatus }) => printStatus === CANCELLED),
      done: state => show(record, state),
    })
  }

  return { cancel, refresh }
}
