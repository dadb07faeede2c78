import type { CharacteristicPath, Device, LowEnergy } from './types'
import { withTimeout } from 'es-toolkit'
import { PlatformFailure } from '../failure'

/** A page sees only the services that it names beforehand: those on which receipt printers take their bytes. */
const optionalServices = [0x18F0, 0xFF00, 0xFFE0, 'e7810a71-73ae-499d-8c15-faa9aef0c3f2', '49535343-fe7d-4ae5-8fa9-9fafd205e455']

/** Errors that are no failure: the user has closed the browser's window, or the browser wants another tap before it opens one. */
const NOTHING_PICKED = ['NotFoundError', 'SecurityError']

const bytesOf = ({ buffer, byteOffset, byteLength }: DataView) => new Uint8Array(buffer, byteOffset, byteLength).slice().buffer

/** Low energy through Web Bluetooth. A page can't scan: the browser does, in a window of its own. */
export function browserLowEnergy(bluetooth: Bluetooth): LowEnergy {
  const picked = new Map<string, BluetoothDevice>()
  const characteristics = new Map<string, BluetoothRemoteGATTCharacteristic>()

  const serverOf = (deviceId: string) => picked.get(deviceId)!.gatt!
  const characteristicAt = ({ serviceId, characteristicId }: CharacteristicPath) => characteristics.get(`${serviceId}/${characteristicId}`)!

  /** A reload forgets what was picked, and the same printer may then have another id. */
  async function recall({ deviceId, name }: Device): Promise<BluetoothDevice> {
    if (!picked.has(deviceId))
      picked.set(deviceId, await bluetooth.requestDevice({ filters: [{ name }], optionalServices }))
    return picked.get(deviceId)!
  }

  function disconnect(deviceId: string) {
    const device = picked.get(deviceId)
    if (!device)
      return
    device.ongattserverdisconnected = () => {}
    device.gatt?.disconnect()
  }

  async function requireAdapter() {
    if (!await bluetooth.getAvailability())
      throw new PlatformFailure('openBluetoothAdapter:fail not available')
  }

  return {
    openAdapter: requireAdapter,
    closeAdapter: async () => [...picked.keys()].forEach(disconnect),
    adapterState: async () => ({ available: await bluetooth.getAvailability(), discovering: false }),
    async startDiscovery(onFound) {
      await requireAdapter()
      try {
        const device = await bluetooth.requestDevice({ acceptAllDevices: true, optionalServices })
        picked.set(device.id, device)
        onFound({ devices: [{ deviceId: device.id, name: device.name }] })
      }
      catch (failure) {
        if (!NOTHING_PICKED.includes((failure as DOMException).name))
          throw failure
      }
    },
    async stopDiscovery() {},
    async connect({ timeout, ...wanted }, onStateChange) {
      const device = await recall(wanted)
      try {
        await withTimeout(() => device.gatt!.connect(), timeout)
      }
      catch (failure) {
        disconnect(wanted.deviceId)
        throw failure
      }
      device.ongattserverdisconnected = () => onStateChange(false)
    },
    disconnect: async deviceId => disconnect(deviceId),
    async services(deviceId) {
      const services = await serverOf(deviceId).getPrimaryServices()
      return services.map(({ uuid }) => uuid)
    },
    async characteristics(deviceId, serviceId) {
      const service = await serverOf(deviceId).getPrimaryService(serviceId)
      const found = await service.getCharacteristics()
      found.forEach(characteristic => characteristics.set(`${serviceId}/${characteristic.uuid}`, characteristic))
      return found
    },
    write: (path, bytes) => characteristicAt(path).writeValueWithResponse(bytes),
    read: async path => bytesOf(await characteristicAt(path).readValue()),

    notify(path, onValue) {
      const characteristic = characteristicAt(path)
      characteristic.oncharacteristicvaluechanged = () => onValue(bytesOf(characteristic.value!))
      return characteristic.startNotifications()
    },
  }
}
