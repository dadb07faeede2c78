import { expect, it } from 'vitest'
import { loading } from '@/common/utils/index'
import { request } from '@/common/utils/request'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { whileSending } from './sending'
import { useMask } from './useMask'

it('keeps the mask until the last step has ended, and hides no error in the code', async () => {
  const { attempt, isBusy } = useMask()
  await attempt(async () => {
    expect(await attempt(() => request({ url: 'offline', errorMessageMode: false }))).toBeUndefined()
    expect(device.loading).toBeDefined()
  })
  await expect(attempt(() => Promise.reject(new TypeError('a slip')))).rejects.toThrow('a slip')
  expect([device.loading, isBusy.value]).toEqual([undefined, false])
})

/** A page that is closed while it waits for something that can't be called off, such as a position. */
function closeWaiting(wait: (step: () => Promise<void>) => Promise<void> = step => step()) {
  device.pages = [page('/pages/visit/customer/detail')]
  const { result: { withMask }, unmount } = withSetup(useMask)
  let end = () => {}
  const step = wait(() => withMask(() => new Promise<void>(resolve => end = resolve)))
  unmount()
  return () => {
    end()
    return step
  }
}

it('takes the mask off with its page, and leaves that of the next one alone', async () => {
  const end = closeWaiting()
  expect(device.loading).toBeUndefined()
  loading('the next page')
  await end()
  expect(device.loading).toBe('the next page')
})

it('keeps it while something is being sent', async () => {
  const end = closeWaiting(step => whileSending(device.pages[0], step))
  expect(device.loading).toBeDefined()
  await end()
  expect(device.loading).toBeUndefined()
})
