import { expect, it, vi } from 'vitest'
import { closePage } from '@/common/utils/navigation'
import { fire } from '../../tests/support/page-hooks'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useLeavePage } from './useLeavePage'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

const [HOME, FORM, ABOVE] = ['/pages/home/index', '/pages/customer/edit/edit', '/pages/message'].map(page)

it('goes once the page above it is closed', async () => {
  device.pages = [HOME, FORM]
  const { result: leave } = withSetup(useLeavePage)
  device.pages = [HOME, FORM, ABOVE]
  await leave()
  expect(device.pages).toEqual([HOME, FORM, ABOVE])

  device.pages = [HOME, FORM]
  await fire('onShow')
  await vi.waitFor(() => expect(device.pages).toEqual([HOME]))
})

it('stays when a browser shows the closed page once more', async () => {
  device.pages = [HOME, FORM]
  const { result: leave } = withSetup(useLeavePage)
  await leave()
  device.pages = [HOME, FORM]
  await fire('onShow')
  // Waits for whatever is still in the queue.
  await closePage(undefined)
  expect(device.pages).toEqual([HOME, FORM])
})
