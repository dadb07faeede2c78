export interface Device {
  /** The low-energy stack's id, or on Android the MAC address. */
  deviceId: string
  name?: string
}

export type OnFound = (report: { devices: Device[] }) => void
export type OnStateChange = (isConnected: boolean) => void
export type OnValue = (value: ArrayBuffer) => void

export interface Characteristic {
  uuid: string
  properties: { write?: boolean, read?: boolean, notify?: boolean, indicate?: boolean }
}

export interface CharacteristicPath {
  deviceId: string
  serviceId: string
  characteristicId: string
}

/** The bare calls of Bluetooth Low Energy. Each rejects in its platform's own way. */
export interface LowEnergy {
  openAdapter: () => Promise<unknown>
  closeAdapter: () => Promise<unknown>
  adapterState: () => Promise<{ available: boolean, discovering: boolean }>
  startDiscovery: (onFound: OnFound) => Promise<unknown>
  stopDiscovery: () => Promise<unknown>
  connect: (device: Device & { timeout: number }, onStateChange: OnStateChange) => Promise<unknown>
  disconnect: (deviceId: string) => Promise<unknown>
  services: (deviceId: string) => Promise<string[]>
  characteristics: (deviceId: string, serviceId: string) => Promise<Characteristic[]>
  write: (path: CharacteristicPath, bytes: ArrayBuffer) => Promise<unknown>
  read: (path: CharacteristicPath) => Promise<ArrayBuffer>
  /** Passes on each new value, as long as the connection stands. */
  notify: (path: CharacteristicPath, onValue: OnValue) => Promise<unknown>
}

export interface PluginAnswer<Data = unknown> {
  success: boolean
  msg: string
  data?: Data
}

/** A search and a pairing answer more than once. */
export type OnAnswer<Data = unknown> = (answer: PluginAnswer<Data>) => void

/** Android's native plug-in for classic Bluetooth, with the Serial Port Profile. */
export interface SerialPlugin {
  hasPermission: (onAnswer: OnAnswer) => void
  isSupport: (onAnswer: OnAnswer) => void
  isOpen: (onAnswer: OnAnswer) => void
  openBT: (onAnswer: OnAnswer) => void
  closeBT: (onAnswer: OnAnswer) => void
  searchBT: (onAnswer: OnAnswer<{ name?: string, address: string }>) => void
  stopSearch: () => void
  listBondedBT: (onAnswer: OnAnswer<{ address: string }[]>) => void
  pairBT: (device: { mac: string }, onAnswer: OnAnswer) => void
  connect: (device: { MACAddress: string, uuid: string, sleepTime: number }, onAnswer: OnAnswer) => void
  checkConnect: (device: { mac: string, uuid: string }, onAnswer: OnAnswer) => void
  disconnectAll: (onAnswer: OnAnswer) => void
  sendBytes: (bytes: number[], onAnswer: OnAnswer) => void
}
