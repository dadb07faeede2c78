import type { Device, OnFound } from '@/platform/bluetooth'

/** What the print pages do with Bluetooth, on whichever device. Each operation fails with a `PrintFailure`. */
export interface PrinterRoad {
  /** Makes Bluetooth usable: the right, the switch, the adapter. */
  checkBluetooth: () => Promise<void>
  discoverBluetooth: (onFound: OnFound) => Promise<void>
  restartDiscoverBluetooth: (onFound: OnFound) => Promise<void>
  stopDiscoverBluetooth: () => Promise<void>
  pairBluetooth: (deviceId: string) => Promise<void>
  /** A browser that has forgotten the device asks for it by its name. */
  connectBluetooth: (device: Device) => Promise<void>
  /** Resolves once the printer has all the bytes. A connection that drops before makes it fail. */
  sendData: (deviceId: string, bytes: ArrayBuffer) => Promise<void>
  disconnectBluetooth: (deviceId: string) => Promise<void>
  closeBluetooth: () => Promise<void>
}
