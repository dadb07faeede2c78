import { expect, it, vi } from 'vitest'
import { phoneLowEnergy } from './phone'

it('goes on where a printer answers no write, and waits for one that has answered before', async () => {
  vi.useFakeTimers()
  const never = new Promise<void>(() => {})
  const answers = [Promise.resolve(), never]
  Object.assign(uni, {
    onBluetoothDeviceFound() {},
    onBLEConnectionStateChange() {},
    onBLECharacteristicValueChange() {},
    createBLEConnection: async () => {},
    writeBLECharacteristicValue: ({ characteristicId }: { characteristicId: string }) => characteristicId === 'mute' ? never : answers.shift(),
  })
  const radio = phoneLowEnergy()
  await radio.connect({ deviceId: 'p', timeout: 5000 }, () => {})

  async function writeTwice(characteristicId: string) {
    const begun = Date.now()
    for (const byte of [1, 2])
      await radio.write({ deviceId: 'p', serviceId: 's', characteristicId }, Uint8Array.of(byte).buffer)
    return Date.now() - begun
  }
  const mute = writeTwice('mute')
  const stuck = writeTwice('answering')
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(await mute).toBe(3100)
  expect(await Promise.race([stuck, 'waits'])).toBe('waits')
})
