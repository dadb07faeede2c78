import type { Characteristic, CharacteristicPath, Device, LowEnergy, OnFound } from '@/platform/bluetooth'
import { ab2hex, delay } from '@/common/utils/printUtils'
import { failingWith, logFailure, PRINT_FAILED, PrintFailure } from '../failure'
import { createLine } from './line'

const TRIES_PER_CHUNK = 21
const RETRY_PAUSE = 10

/** The characteristic through which many printers take their bytes. Others can be written too, and the first one is often for the radio's settings. */
const SERIAL_INPUT = '49535343-8841-43f4-a8d4-ecbe34729bb3'

type Offers = (properties: Characteristic['properties']) => boolean | undefined

/** All that can be asked of a low-energy printer, one thing at a time. */
export function lowEnergySteps(radio: LowEnergy) {
  let line = createLine()

  function closeBluetoothAdapter() {
    line.drop()
    return failingWith('关闭蓝牙失败', radio.closeAdapter())
  }

  function createBLEConnection(options: Device & { timeout: number }) {
    const own = line = createLine()
    return failingWith('连接超时', radio.connect(options, isConnected => isConnected || own.drop()))
  }

  /** Has a line of its own, which gives up after a while: a printer that has fallen silent may never answer this either. */
  const closeBLEConnection = (deviceId: string) => failingWith('断开连接失败', createLine().whileUp(() => radio.disconnect(deviceId)))

  /** Closes the connection when the step fails: a printer takes only one at a time, so the next try couldn't connect. */
  function closingOnFailure<T>(deviceId: string, step: Promise<T>): Promise<T> {
    return step.catch(async (failure) => {
      await closeBLEConnection(deviceId).catch(logFailure)
      throw failure
    })
  }

  const getBLEDeviceCharacteristics = (deviceId: string, serviceId: string) => line.whileUp(() => radio.characteristics(deviceId, serviceId))

  async function firstThat(offers: Offers, deviceId: string, serviceIds: string[]) {
    for (const serviceId of serviceIds) {
      const characteristics = await getBLEDeviceCharacteristics(deviceId, serviceId)
      const offering = characteristics.filter(({ properties }) => offers(properties))
      const found = offering.find(({ uuid }) => uuid.toLowerCase() === SERIAL_INPUT) ?? offering[0]
      if (found)
        return { serviceId, id: found.uuid }
    }
    return undefined
  }

  async function getBLEDeviceWriteCharacteristic(deviceId: string, serviceIds: string[]) {
    const found = await firstThat(({ write }) => write, deviceId, serviceIds)
    return found && { writeServiceId: found.serviceId, writeId: found.id }
  }

  async function getBLEDeviceReadCharacteristic(deviceId: string, serviceIds: string[]) {
    const found = await firstThat(({ read }) => read, deviceId, serviceIds)
    return found && { readServiceId: found.serviceId, readId: found.id }
  }

  async function getBLEDeviceNotifyCharacteristic(deviceId: string, serviceIds: string[]) {
    const found = await firstThat(({ notify, indicate }) => notify || indicate, deviceId, serviceIds)
    return found && { nodifyServiceId: found.serviceId, notifyId: found.id }
  }

  async function findWriteTarget(deviceId: string) {
    const target = await getBLEDeviceWriteCharacteristic(deviceId, await line.whileUp(() => radio.services(deviceId)))
    if (!target)
      throw new PrintFailure('未获取到打印特征值')
    return target
  }

  async function writeChunk(target: CharacteristicPath, chunk: ArrayBuffer) {
    for (let tries = 0; tries < TRIES_PER_CHUNK; tries++) {
      try {
        return await line.whileUp(() => radio.write(target, chunk))
      }
      catch (failure) {
        if (failure instanceof PrintFailure)
          throw failure
        logFailure(failure)
        await delay(RETRY_PAUSE)
      }
    }
    throw new PrintFailure(PRINT_FAILED)
  }

  async function writeBLECharacteristicValue(deviceId: string, serviceId: string, characteristicId: string, bytes: ArrayBuffer, chunkSize: number) {
    for (let start = 0; start < bytes.byteLength; start += chunkSize)
      await closingOnFailure(deviceId, writeChunk({ deviceId, serviceId, characteristicId }, bytes.slice(start, start + chunkSize)))
  }

  function readBLECharacteristicValue(deviceId: string, serviceId: string, characteristicId: string) {
    return line.whileUp(() => radio.read({ deviceId, serviceId, characteristicId }))
  }

  /** Each make of printer reports its state in a code of its own, so that is only logged. */
  function notifyBLECharacteristicValueChange(deviceId: string, serviceId: string, characteristicId: string) {
    return line.whileUp(() => radio.notify({ deviceId, serviceId, characteristicId }, value => console.warn('printer', ab2hex(value))))
  }

  return {
    openBluetoothAdapter: () => failingWith('蓝牙未打开', radio.openAdapter()),
    closeBluetoothAdapter,
    getBluetoothAdapterState: () => failingWith('蓝牙未打开', radio.adapterState()),
    startBluetoothDevicesDiscovery: (onFound: OnFound) => failingWith('打开蓝牙扫描失败', radio.startDiscovery(onFound)),
    stopBluetoothDevicesDiscovery: () => failingWith('停止蓝牙扫描失败', radio.stopDiscovery()),
    createBLEConnection,
    closeBLEConnection,
    /** Tells where the printer takes its bytes. */
    getBLEDeviceServices: (deviceId: string) => closingOnFailure(deviceId, failingWith('获取打印特征值失败', findWriteTarget(deviceId))),
    getBLEDeviceCharacteristics,
    getBLEDeviceWriteCharacteristic,
    getBLEDeviceReadCharacteristic,
    getBLEDeviceNotifyCharacteristic,
    readBLECharacteristicValue,
    notifyBLECharacteristicValueChange,
    writeBLECharacteristicValue,
  }
}
