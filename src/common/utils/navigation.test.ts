import { expect, it, vi } from 'vitest'
import { device, page } from '../../../tests/support/uni'
import { goBack, navigateTo } from './navigation'

it('opens a page once for a finger that taps twice, and again after the way back', async () => {
  device.pages = [page('/pages/home/index')]
  navigateTo('/pages/mine/undo')
  navigateTo('/pages/mine/undo')
  await goBack()
  expect(device.pages.map(({ route }) => route)).toEqual(['pages/home/index'])

  // The second tap is heard when the page has been built at last.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  const opening = navigateTo('/pages/mine/undo')
  clock.mockReturnValue(3000)
  await opening
  await navigateTo('/pages/mine/undo')
  expect(device.pages).toHaveLength(2)
  clock.mockRestore()
})
