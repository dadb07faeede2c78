import { expect, it, vi } from 'vitest'
import { isWeb } from '@/platform/system'
import { device, page } from '../../../tests/support/uni'
import { goBack, navigateTo, redirectTo, requireLogin, topRoute } from './navigation'

vi.mock('@/platform/system', { spy: true })

it('opens a page once for a finger that taps twice, and again after the way back', async () => {
  device.pages = [page('/pages/home/index')]
  navigateTo('/pages/mine/undo')
  navigateTo('/pages/mine/undo')
  await goBack()
  expect(device.pages.map(({ route }) => route)).toEqual(['pages/home/index'])

  // A slow phone reports the second tap only once the page is open, here after 3 seconds.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  const opening = navigateTo('/pages/mine/undo')
  clock.mockReturnValue(3000)
  await opening
  await navigateTo('/pages/mine/undo')
  expect(device.pages).toHaveLength(2)
  clock.mockRestore()
})

it.each([
  ['navigateTo', (fail: () => void) => navigateTo('/pages/mine/func', { fail })],
  ['navigateBack', (fail: () => void) => goBack(1, { fail })],
] as const)('goes on after a %s that the platform drops without a word', async (call, start) => {
  vi.useFakeTimers()
  const silenced = [vi.spyOn(console, 'error').mockReturnValue(), vi.spyOn(uni, call).mockImplementationOnce(() => undefined as never)]
  device.pages = [page('/pages/home/index'), page('/pages/mine/undo')]
  const fail = vi.fn()
  start(fail)
  redirectTo('/pages/mine/about')
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  silenced.forEach(spy => spy.mockRestore())

  expect(fail).toHaveBeenCalledOnce()
  expect(topRoute()).toBe('pages/mine/about')
})

it('goes on at once when the back key has closed a page that was sliding in on a phone', async () => {
  vi.useFakeTimers()
  vi.mocked(isWeb).mockReturnValue(false)
  vi.spyOn(uni, 'navigateTo').mockImplementationOnce(({ success }) => success?.({} as never) as never)
  device.pages = [page('/pages/home/index')]
  navigateTo('/pages/mine/undo')
  redirectTo('/pages/mine/about')
  await vi.advanceTimersByTimeAsync(100)
  expect(topRoute()).toBe('pages/mine/about')
  vi.mocked(isWeb).mockRestore()
  vi.useRealTimers()
})

it('takes no tab that was left before it stood for the page that it opens', async () => {
  device.pages = [page('/pages/home/index')]
  vi.spyOn(uni, 'navigateTo').mockImplementationOnce(({ url, success }) => {
    success?.({} as never)
    ;['/pages/app', String(url)].forEach((late, index) => setTimeout(() => device.pages = [...device.pages, page(late)], 50 * index))
  })
  await navigateTo('/pages/mine/func')
  expect(topRoute()).toBe('pages/mine/func')
})

it('opens one login page, also when requests find out while the stack is empty', async () => {
  device.pages = [page('/pages/home/index')]
  const relaunch = vi.spyOn(uni, 'reLaunch').mockImplementation(({ url, success }) => {
    device.pages = []
    success?.({})
    setTimeout(() => device.pages = [page(String(url))], 100)
  })
  requireLogin()
  await vi.waitFor(() => expect(device.pages).toEqual([]))
  requireLogin()
  await vi.waitFor(() => expect(topRoute()).toBe('pages/system/login/login'))
  // Waits for whatever is still in the queue.
  await navigateTo('/pages/mine/about')
  expect(relaunch).toHaveBeenCalledOnce()
  relaunch.mockRestore()
})
