import { expect, it } from 'vitest'
import { request } from '@/common/utils/request'
import { device } from '../../tests/support/uni'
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
