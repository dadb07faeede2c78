import type { CloudPrintRecord } from '@/api/print'
import { cancelCloudRecord, refreshCloudRecord } from '@/api/print'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'

export const WAITING = 0
export const FAILED = 2

/** Where the list leaves a record for the detail page. */
export const RECORD_KEY = '_cloudPrintRecordDetail'

/** What can be done about a waiting task. Both change the record that they are given. */
export function useTaskActions() {
  const { isBusy, attempt } = useMask()

  async function renew(record: CloudPrintRecord, before?: () => Promise<unknown>) {
    if (isBusy.value)
      return
    const state = await attempt(async () => {
      await before?.()
      return refreshCloudRecord(record.taskId)
    })
    if (!state)
      return
    const { printResult, printStatus, printStatusChs, printStatusName } = state
    Object.assign(record, { printResult, printStatus, printStatusChs, printStatusName })
    toast('成功')
  }

  async function cancel(record: CloudPrintRecord) {
    if (await askUser({ title: '提示', content: '确定要取消该打印数据吗' }))
      await renew(record, () => cancelCloudRecord(record.taskId))
  }

  return { cancel, refresh: (record: CloudPrintRecord) => renew(record) }
}
