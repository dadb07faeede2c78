import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { holdBackWhileCovered, useOverlay } from './useOverlay'

const pressBack = () => uni.$emit('onBackPress')
const canGoBack = () => storage.get('canGoBack')

beforeEach(() => device.pages.push(page('/pages/bill')))

it('hands a back press to the topmost overlay alone, and frees the page after the last one', () => {
  const backs: string[] = []
  const { result: popup } = withSetup(() => useOverlay(() => {
    backs.push('popup')
    popup.close()
  }))
  const { result: menu } = withSetup(() => useOverlay(() => {
    backs.push('menu')
    menu.close()
  }))
  popup.open()
  menu.open()
  pressBack()
  expect(canGoBack()).toBe(false)
  pressBack()
  expect(canGoBack()).toBe(true)
  pressBack()
  expect(backs).toEqual(['menu', 'popup'])
})

it('lays each overlay above all that are open, in whatever order they close', () => {
  const [first, second, third] = [1, 2, 3].map(() => withSetup(() => useOverlay()).result)
  first.open()
  second.open()
  first.close()
  third.open()
  expect(third.zIndex.value).toBeGreaterThan(second.zIndex.value)
  second.close()
  third.close()
})

it('holds back presses on its own page only', () => {
  const back = vi.fn()
  const { result: popup } = withSetup(() => useOverlay(back))
  popup.open()

  device.pages.push(page('/pages/customer'))
  holdBackWhileCovered()
  expect(canGoBack()).toBe(true)
  pressBack()
  expect(back).not.toHaveBeenCalled()

  device.pages.pop()
  holdBackWhileCovered()
  expect(canGoBack()).toBe(false)
  popup.close()
})

it('frees the page when it is removed while open', () => {
  const { result: popup, unmount } = withSetup(() => useOverlay())
  popup.open()
  unmount()
  expect(canGoBack()).toBe(true)
})
