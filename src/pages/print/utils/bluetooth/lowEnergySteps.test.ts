import { expect, it, vi } from 'vitest'
import { phoneLowEnergy } from '@/platform/bluetooth/phone'
import { lowEnergySteps } from './lowEnergySteps'

it('finds where a printer tells its state, once the phone knows it, and hands a value to whoever has asked for it', async () => {
  const PROPERTIES: Record<string, object> = { print: { write: true }, info: { read: true }, state: { indicate: true } }
  let tell: (change: object) => void
  const found = vi.fn(async ({ serviceId }: { serviceId: string }) => ({ characteristics: [{ uuid: 'c', properties: PROPERTIES[serviceId] }] }))
  found.mockRejectedValueOnce({ errCode: 10005 })
  Object.assign(uni, {
    onBluetoothDeviceFound() {},
    onBLEConnectionStateChange() {},
    onBLECharacteristicValueChange: (receiver: typeof tell) => tell = receiver,
    getBLEDeviceCharacteristics: found,
    readBLECharacteristicValue: async () => {},
    notifyBLECharacteristicValueChange: async () => {},
  })
  const logged = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const steps = lowEnergySteps(phoneLowEnergy())

  expect(await steps.getBLEDeviceReadCharacteristic('p', Object.keys(PROPERTIES))).toEqual({ readServiceId: 'info', readId: 'c' })
  expect(await steps.getBLEDeviceNotifyCharacteristic('p', Object.keys(PROPERTIES))).toEqual({ nodifyServiceId: 'state', notifyId: 'c' })
  expect(await steps.getBLEDeviceNotifyCharacteristic('p', ['print'])).toBeUndefined()

  await steps.notifyBLECharacteristicValueChange('p', 'state', 'c')
  const reading = steps.readBLECharacteristicValue('p', 'info', 'c')
  tell!({ deviceId: 'p', serviceId: 'state', characteristicId: 'c', value: Uint8Array.of(0x12).buffer })
  tell!({ deviceId: 'p', serviceId: 'info', characteristicId: 'c', value: Uint8Array.of(7).buffer })
  expect(new Uint8Array(await reading)).toEqual(Uint8Array.of(7))
  expect(logged.mock.calls).toEqual([['printer', '12']])
})
