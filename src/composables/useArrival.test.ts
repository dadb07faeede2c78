import { afterEach, expect, it, vi } from 'vitest'
import { announce } from '@/common/utils/news'
import { fire } from '../../tests/support/page-hooks'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useArrival } from './useArrival'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

afterEach(() => vi.useRealTimers())

it.each([
  ['pages/message', '2024-03-05 18:00', 0],
  ['pages/message', '2024-03-06 08:00', 1],
  ['pages/mine/undo', '2024-03-05 18:00', 1],
])('coming back from %s at %s arrives %i times, also where a browser has left a closed page on the stack', async (from, time, times) => {
  vi.useFakeTimers({ now: new Date('2024-03-05 17:00'), toFake: ['Date'] })
  const own = page('pages/report')
  device.pages = [own]
  const arrive = vi.fn()
  withSetup(() => useArrival(arrive))
  device.pages = [own, page('pages/report/gone')]
  vi.setSystemTime(new Date(time))
  announce('onPageShow', page(from))
  announce('onPageShow', own)
  await fire('onShow')
  expect(arrive).toHaveBeenCalledTimes(times)
})
