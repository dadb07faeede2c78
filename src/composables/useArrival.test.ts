import { expect, it, vi } from 'vitest'
import { announce } from '@/common/utils/news'
import { fire } from '../../tests/support/page-hooks'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useArrival } from './useArrival'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

it.each([
  ['pages/message', 0],
  ['pages/mine/undo', 1],
])('coming back from %s arrives %i times, also where a browser has left a closed page on the stack', async (from, times) => {
  const own = page('pages/report')
  device.pages = [own]
  const arrive = vi.fn()
  withSetup(() => useArrival(arrive))
  device.pages = [own, page('pages/report/gone')]
  announce('onPageShow', page(from))
  announce('onPageShow', own)
  await fire('onShow')
  expect(arrive).toHaveBeenCalledTimes(times)
})
