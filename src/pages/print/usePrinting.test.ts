import type { ReadyJob } from './utils/job'
import type { Printer } from './utils/printers'
import { expect, it, vi } from 'vitest'
import { takeModal } from '@/common/utils/plugin'
import { device, page } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { usePrinting } from './usePrinting'
import { printOnBluetooth } from './utils/runs'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../tests/support/page-hooks')).pageHooks)
vi.mock('./utils/bluetooth', () => ({ bluetooth: () => ({}) }))
vi.mock('./utils/runs')

it('waits for the receipt that is being printed, where the user has given up waiting and taps again', async () => {
  device.pages = [page('/pages/print/preview')]
  let finish = () => {}
  vi.mocked(printOnBluetooth).mockReturnValue(new Promise(resolve => finish = () => resolve()))
  const { result } = withSetup(usePrinting)
  const tap = () => result.print({ bills: ['XS1'] } as unknown as ReadyJob, 'bluetooth', { id: '7', name: '小票机' } as Printer)

  const first = tap()
  uni.$emit('onBackPress')
  await vi.waitFor(() => expect(result.isPrinting.value).toBe(false))
  const second = tap()
  finish()
  await Promise.all([first, second])
  expect(printOnBluetooth).toHaveBeenCalledTimes(1)
  expect([takeModal()?.title, takeModal()]).toEqual(['打印完成', undefined])

  const third = tap()
  finish()
  await third
  expect(printOnBluetooth).toHaveBeenCalledTimes(2)
})
