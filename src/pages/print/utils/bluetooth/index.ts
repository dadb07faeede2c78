import type { PrinterRoad } from './road'
import { once } from 'es-toolkit'
import { deviceBluetooth } from '@/platform/bluetooth'
import { PrintFailure } from '../failure'
import { lowEnergyRoad } from './lowEnergy'
import { serialRoad } from './serial'

const unsupported = () => Promise.reject(new PrintFailure('当前设备不支持蓝牙打印'))

const NO_ROAD: PrinterRoad = {
  checkBluetooth: unsupported,
  discoverBluetooth: unsupported,
  restartDiscoverBluetooth: unsupported,
  pairBluetooth: unsupported,
  connectBluetooth: unsupported,
  sendData: unsupported,
  async stopDiscoverBluetooth() {},
  async disconnectBluetooth() {},
  async closeBluetooth() {},
}

/** How this device reaches a Bluetooth printer. Set up only when needed: otherwise an iPhone would ask for the permission when the app starts. */
export const bluetooth = once((): PrinterRoad => {
  const { lowEnergy, blueModule } = deviceBluetooth()
  if (lowEnergy)
    return lowEnergyRoad(lowEnergy)
  return blueModule ? serialRoad(blueModule) : NO_ROAD
})
