import type { CharacteristicPath, LowEnergy, OnFound, OnStateChange, OnValue } from './types'
import { delay, retry } from 'es-toolkit'

/** An iPhone says that it is connected once it knows the first service. Asking for what is in the others fails until it knows those, too. */
const UNTIL_KNOWN = { retries: 15, delay: 100 }

/** A printer that answers a write at all does it in a fraction of this. */
const FIRST_ANSWER = 3000

/** The wait after each write to a printer that never answers, since it can't report that the bytes come too fast. */
const PAUSE = 100

const keyOf = ({ deviceId, serviceId, characteristicId }: CharacteristicPath) => `${deviceId}/${serviceId}/${characteristicId}`

/** Low energy through the platform's own calls, as an iPhone has it. */
export function phoneLowEnergy(): LowEnergy {
  let onFound: OnFound | undefined
  const watchers = new Map<string, OnStateChange>()
  const readers = new Map<string, OnValue>()
  const listeners = new Map<string, OnValue>()
  /** Which characteristics answer what is written to them. Of the others, an iPhone never says that a write is done. */
  const answers = new Map<string, boolean>()

  // Once: the platform keeps every receiver that it is given.
  uni.onBluetoothDeviceFound(report => onFound?.(report))
  uni.onBLEConnectionStateChange(({ deviceId, connected }) => watchers.get(deviceId)?.(connected))
  // A value that was asked for comes the same way as one that the device tells by itself.
  uni.onBLECharacteristicValueChange(({ value, ...path }) => {
    const key = keyOf(path)
    const receiver = readers.get(key) ?? listeners.get(key)
    readers.delete(key)
    receiver?.(value as unknown as ArrayBuffer)
  })

  return {
    openAdapter: () => uni.openBluetoothAdapter(),
    closeAdapter: () => uni.closeBluetoothAdapter(),
    adapterState: () => uni.getBluetoothAdapterState(),
    async startDiscovery(receiver) {
      await uni.startBluetoothDevicesDiscovery({ allowDuplicatesKey: true })
      onFound = receiver
    },
    stopDiscovery: () => uni.stopBluetoothDevicesDiscovery(),
    async connect({ deviceId, timeout }, onStateChange) {
      await uni.createBLEConnection({ deviceId, timeout })
      watchers.set(deviceId, onStateChange)
    },
    disconnect(deviceId) {
      watchers.delete(deviceId)
      return uni.closeBLEConnection({ deviceId })
    },
    async services(deviceId) {
      const { services } = await uni.getBLEDeviceServices({ deviceId })
      return services.map(({ uuid }) => uuid)
    },
    async characteristics(deviceId, serviceId) {
      const { characteristics } = await retry(() => uni.getBLEDeviceCharacteristics({ deviceId, serviceId }), UNTIL_KNOWN)
      return characteristics
    },
    async write(path, bytes) {
      const key = keyOf(path)
      // The platform's types ask for a list, the platform itself for a buffer.
      const written = uni.writeBLECharacteristicValue({ ...path, value: bytes as unknown as number[] }).then(() => {
        answers.set(key, true)
      })
      if (answers.get(key))
        return written
      await Promise.race([written, delay(answers.has(key) ? PAUSE : FIRST_ANSWER)])
      // A write that was lost with its connection doesn't show whether the printer answers.
      if (!answers.has(key) && watchers.has(path.deviceId))
        answers.set(key, false)
    },

    read: path => new Promise((resolve, reject) => {
      readers.set(keyOf(path), resolve)
      uni.readBLECharacteristicValue(path).catch((failure) => {
        readers.delete(keyOf(path))
        reject(failure)
      })
    }),

    notify(path, onValue) {
      listeners.set(keyOf(path), onValue)
      return uni.notifyBLECharacteristicValueChange({ ...path, state: true })
    },
  }
}
