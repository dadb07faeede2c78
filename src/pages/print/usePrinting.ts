import type { MethodId, ReadyJob } from './utils/job'
import type { Printer } from './utils/printers'
import type { ModalOptions } from '@/common/utils/plugin'
import { isEqual } from 'es-toolkit'
import { onBeforeUnmount } from 'vue'
import { escapeHtml } from '@/common/utils/html'
import { navigateTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { useMask } from '@/composables/useMask'
import { useOverlay } from '@/composables/useOverlay'
import { useWayOut } from '@/composables/useWayOut'
import { bluetooth } from './utils/bluetooth'
import { logFailure, tellFailure } from './utils/failure'
import { printInCloud, printOnBluetooth } from './utils/runs'

const TASK_ADDED = '您添加的打印任务成功，打印结果请到云打印历史记录中查看'

/** One print at a time, and what the user is told when it has ended. */
export function usePrinting() {
  const { isBusy: isPrinting, withMask } = useMask()
  const way = useWayOut()
  let loseInterest = () => {}
  /** The first back press only ends the waiting, and not the print. */
  const cover = useOverlay(() => loseInterest())
  let latest = 0
  let hasUsedBluetooth = false
  /** The print that is under way, also when nobody waits for it any more. */
  let running: { what: unknown, run: Promise<ModalOptions> } | undefined

  async function onBluetooth(job: ReadyJob, { id, name }: Printer): Promise<ModalOptions> {
    hasUsedBluetooth = true
    await printOnBluetooth(job, { deviceId: id, name }, bluetooth())
    return { title: '打印完成', cancelText: '继续', confirmText: '退出打印', success: ({ confirm }) => confirm && way.back() }
  }

  async function inCloud(job: ReadyJob, { id }: Printer): Promise<ModalOptions> {
    const said = await printInCloud(job, id)
    return {
      title: '提示',
      content: escapeHtml(said || TASK_ADDED),
      cancelText: '去看看',
      confirmText: '退出打印',
      success: ({ confirm }) => confirm ? way.back() : navigateTo('/pages/print/cloud/record'),
    }
  }

  /** Printing the same again while it is under way only waits for it: it doesn't come out twice. */
  function runOf(job: ReadyJob, method: MethodId, printer: Printer): Promise<ModalOptions> {
    const what = [job, method, printer.id]
    if (running && isEqual(running.what, what))
      return running.run
    const run = (method === 'bluetooth' ? onBluetooth : inCloud)(job, printer)
    const current = running = { what, run }
    const forget = () => void (running === current && (running = undefined))
    run.then(forget, forget)
    return run
  }

  async function print(job: ReadyJob, method: MethodId, printer: Printer) {
    if (isPrinting.value)
      return
    const own = ++latest
    const run = runOf(job, method, printer)
    const ended = run.then(() => {}, () => {})
    const left = new Promise<void>(resolve => loseInterest = resolve)
    cover.open()
    await withMask(() => Promise.race([ended, left]), '打印中...').finally(cover.close)
    try {
      const outcome = await run
      if (!way.isClosed() && own === latest)
        showModal(outcome)
    }
    catch (failure) {
      // Anything but an `Error` comes from the request layer, which has shown it.
      if (failure instanceof Error && own === latest)
        tellFailure(failure)
      else
        logFailure(failure)
    }
  }

  onBeforeUnmount(() => hasUsedBluetooth && bluetooth().closeBluetooth())

  return { isPrinting, print }
}
