import type { CharacteristicPath, LowEnergy, OnFound, OnStateChange, OnValue } from './types'

const keyOf = ({ deviceId, serviceId, characteristicId }: CharacteristicPath) => `${deviceId}/${serviceId}/${characteristicId}`

/** Low energy through the platform's own calls, as an iPhone has it. */
export function phoneLowEnergy(): LowEnergy {
  let onFound: OnFound | undefined
  const watchers = new Map<string, OnStateChange>()
  const readers = new Map<string, OnValue>()
  const listeners = new Map<string, OnValue>()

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
      const { characteristics } = await uni.getBLEDeviceCharacteristics({ deviceId, serviceId })
      return characteristics
    },
    // The platform's types ask for a list, the platform itself for a buffer.
    write: (path, bytes) => uni.writeBLECharacteristicValue({ ...path, value: bytes as unknown as number[] }),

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
