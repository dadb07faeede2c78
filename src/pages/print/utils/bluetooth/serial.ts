import type { PrinterRoad } from './road'
import type { OnFound, SerialPlugin } from '@/platform/bluetooth'
import { mayFindPrinters, mayUseBluetooth } from '@/platform/bluetooth'
import { logFailure, PrintFailure } from '../failure'
import { serialSteps } from './serialSteps'

/** Android: classic Bluetooth through the native plug-in, which takes all the bytes at once. */
export function serialRoad(blueModule: SerialPlugin): PrinterRoad {
  const steps = serialSteps(blueModule)
  /** Counts how often the search was stopped. A start that was still waiting then sees another number, and gives up. */
  let stops = 0

  async function discoverBluetooth(onFound: OnFound) {
    const own = stops
    if (!await mayFindPrinters())
      throw new PrintFailure('获取位置权限失败，请在系统设置中允许后再搜索打印机')
    if (own === stops)
      steps.searchBTAndroid(onFound).catch(logFailure)
  }

  return {
    async checkBluetooth() {
      if (!await mayUseBluetooth())
        throw new PrintFailure('获取蓝牙权限失败，请在系统设置中允许使用附近的设备')
      await steps.hasPermissionAndroid()
      await steps.openBTAndroid()
    },

    discoverBluetooth,

    async restartDiscoverBluetooth(onFound) {
      const own = ++stops
      await steps.stopSearchAndroid()
      if (own === stops)
        await discoverBluetooth(onFound)
    },

    async stopDiscoverBluetooth() {
      stops++
      steps.stopSearchAndroid()
    },

    async pairBluetooth(mac) {
      if (!await steps.isBondedBTAndroid(mac))
        await steps.pairBTAndroid(mac)
    },

    connectBluetooth: ({ deviceId }) => steps.connectAndroid(deviceId),
    sendData: steps.sendBytesAndroid,

    // The connection stays until the next one closes it: the plug-in may still be sending.
    async disconnectBluetooth() {},
    async closeBluetooth() {},
  }
}
