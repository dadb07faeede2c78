import type { PrinterRoad } from './road'
import type { CharacteristicPath, LowEnergy, OnFound } from '@/platform/bluetooth'
import { delay } from '@/common/utils/printUtils'
import { failingWith, logFailure, PRINT_FAILED, PrintFailure } from '../failure'

const CONNECT_TIMEOUT = 5000
const CHUNK_SIZE = 120
const TRIES_PER_CHUNK = 21
const RETRY_PAUSE = 10
const LONGEST_SILENCE = 10_000

/** One connection. A call that is under way when it drops may never be answered, and not every drop is reported. */
function createLine() {
  let isDropped = false
  let breakOff = () => {}

  function drop() {
    isDropped = true
    breakOff()
  }

  function whileUp<T>(call: () => Promise<T>): Promise<T> {
    const silence = setTimeout(drop, LONGEST_SILENCE)
    return new Promise<T>((resolve, reject) => {
      breakOff = () => reject(new PrintFailure(PRINT_FAILED))
      if (isDropped)
        breakOff()
      else
        call().then(resolve, reject)
    }).finally(() => clearTimeout(silence))
  }

  return { drop, whileUp }
}

/** iPhones and browsers: the bytes go in small chunks to the first characteristic that takes them. */
export function lowEnergyRoad(radio: LowEnergy): PrinterRoad {
  let line = createLine()

  const openAdapter = () => failingWith('蓝牙未打开', radio.openAdapter())
  const adapterState = () => failingWith('蓝牙未打开', radio.adapterState())
  const stopDiscovery = () => failingWith('停止蓝牙扫描失败', radio.stopDiscovery())

  async function discoverBluetooth(onFound: OnFound) {
    await failingWith('打开蓝牙扫描失败', radio.startDiscovery(onFound))
  }

  async function disconnectBluetooth(deviceId: string) {
    await failingWith('断开连接失败', radio.disconnect(deviceId))
  }

  async function closeBluetooth() {
    line.drop()
    failingWith('关闭蓝牙失败', radio.closeAdapter()).catch(logFailure)
  }

  async function findWriteTarget(deviceId: string): Promise<CharacteristicPath> {
    for (const serviceId of await line.whileUp(() => radio.services(deviceId))) {
      const characteristics = await line.whileUp(() => radio.characteristics(deviceId, serviceId))
      const writable = characteristics.find(({ properties }) => properties.write)
      if (writable)
        return { deviceId, serviceId, characteristicId: writable.uuid }
    }
    throw new PrintFailure('未获取到打印特征值')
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

  return {
    async checkBluetooth() {
      await openAdapter()
      await adapterState()
    },
    discoverBluetooth,
    async restartDiscoverBluetooth(onFound) {
      // An adapter that was off when the page opened has no state to read.
      const state = await adapterState().catch(() => undefined)
      if (!state?.available)
        await openAdapter()
      if (state?.discovering)
        await stopDiscovery()
      await discoverBluetooth(onFound)
    },
    async stopDiscoverBluetooth() {
      await stopDiscovery().finally(closeBluetooth)
    },
    async pairBluetooth() {},
    async connectBluetooth(device) {
      const own = line = createLine()
      await failingWith('连接超时', radio.connect({ ...device, timeout: CONNECT_TIMEOUT }, isConnected => isConnected || own.drop()))
    },
    async sendData(deviceId, bytes) {
      try {
        const target = await failingWith('获取打印特征值失败', findWriteTarget(deviceId))
        for (let start = 0; start < bytes.byteLength; start += CHUNK_SIZE)
          await writeChunk(target, bytes.slice(start, start + CHUNK_SIZE))
      }
      catch (failure) {
        disconnectBluetooth(deviceId).catch(logFailure)
        throw failure
      }
    },
    disconnectBluetooth,
    closeBluetooth,
  }
}
