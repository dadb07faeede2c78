import type { PrinterRoad } from './road'
import type { LowEnergy, OnFound } from '@/platform/bluetooth'
import { logFailure } from '../failure'
import { inTurn } from './inTurn'
import { lowEnergySteps } from './lowEnergySteps'

const CONNECT_TIMEOUT = 5000
const CHUNK_SIZE = 120

/** iPhones and browsers: the bytes go in small chunks to the first characteristic that takes them. */
export function lowEnergyRoad(radio: LowEnergy): PrinterRoad {
  const steps = lowEnergySteps(radio)

  async function discoverBluetooth(onFound: OnFound) {
    await steps.startBluetoothDevicesDiscovery(onFound)
  }

  async function closeBluetooth() {
    inTurn(steps.closeBluetoothAdapter).catch(logFailure)
  }

  return {
    async checkBluetooth() {
      await steps.openBluetoothAdapter()
      await steps.getBluetoothAdapterState()
    },

    discoverBluetooth,

    async restartDiscoverBluetooth(onFound) {
      // An adapter that was off when the page opened has no state to read.
      const state = await steps.getBluetoothAdapterState().catch(() => undefined)
      if (!state?.available)
        await steps.openBluetoothAdapter()
      if (state?.discovering)
        await steps.stopBluetoothDevicesDiscovery()
      await discoverBluetooth(onFound)
    },

    async stopDiscoverBluetooth() {
      await steps.stopBluetoothDevicesDiscovery().finally(closeBluetooth)
    },

    async pairBluetooth() {},

    async connectBluetooth(device) {
      await steps.createBLEConnection({ ...device, timeout: CONNECT_TIMEOUT })
    },

    async sendData(deviceId, bytes) {
      const { writeServiceId, writeId } = await steps.getBLEDeviceServices(deviceId)
      await steps.writeBLECharacteristicValue(deviceId, writeServiceId, writeId, bytes, CHUNK_SIZE)
    },

    async disconnectBluetooth(deviceId) {
      await steps.closeBLEConnection(deviceId)
    },

    closeBluetooth,
  }
}
