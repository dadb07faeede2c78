import type { SerialPlugin } from '@/platform/bluetooth'
import { expect, it, vi } from 'vitest'
import { serialRoad } from './serial'

vi.mock('@/platform/system', async original => ({ ...await original<object>(), systemInfo: () => ({ platform: 'android', osVersion: '11' }) }))

it.each([
  ['ACCESS_FINE_LOCATION', undefined, 1],
  ['CAMERA', expect.stringContaining('位置权限'), 0],
])('looks for printers on Android 11, or says that the right to the position is missing: %s', async (right, failure, searches) => {
  const granted = [`android.permission.${right}`]
  vi.stubGlobal('plus', { android: { requestPermissions: (_: string[], done: (answer: object) => void) => done({ granted }) } })
  const searchBT = vi.fn()
  const outcome = await serialRoad({ searchBT } as Partial<SerialPlugin> as SerialPlugin).discoverBluetooth(() => {}).catch(({ message }) => message)
  vi.unstubAllGlobals()
  expect(outcome).toEqual(failure)
  expect(searchBT).toHaveBeenCalledTimes(searches)
})
