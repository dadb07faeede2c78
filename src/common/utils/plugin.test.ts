import { expect, it, vi } from 'vitest'
import { device, page } from '../../../tests/support/uni'
import { checkAuthorizeSetting, takeModal } from './plugin'

it.each(['cameraAuthorized', 'microphoneAuthorized'] as const)('leads to the settings whoever has refused a right on Android: %s', async (kind) => {
  device.pages = [page('/pages/sale/goods/select')]
  vi.stubGlobal('plus', { android: { requestPermissions: (_: string[], done: (answer: object) => void) => done({ granted: [] }) } })
  expect(await checkAuthorizeSetting(kind)).toBe(false)
  vi.unstubAllGlobals()
  expect(takeModal()).toMatchObject({ confirmText: '去设置' })
})
