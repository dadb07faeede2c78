import type { PrinterRoad } from './road'
import type { OnAnswer, OnFound, PluginAnswer, SerialPlugin } from '@/platform/bluetooth'
import { ERROR_REPEAT_TIMES } from '@/common/config/constants'
import { delay } from '@/common/utils/printUtils'
import { logFailure, PrintFailure } from '../failure'

const SERIAL_PORT = { uuid: '00001101-0000-1000-8000-00805f9b34fb', sleepTime: 50 }
const SWITCH_ON_PAUSE = 2000
const STOP_SEARCH_PAUSE = 1000
const PAIRED = '成功配对'

type Call<Data> = (onAnswer: OnAnswer<Data>) => void

const answerOf = <Data>(call: Call<Data>) => new Promise<PluginAnswer<Data>>(resolve => call(resolve))

async function succeed<Data>(call: Call<Data>): Promise<Data | undefined> {
  const { success, msg, data } = await answerOf(call)
  if (!success)
    throw new PrintFailure(msg)
  return data
}

/** Android: classic Bluetooth through the native plug-in, which takes all the bytes at once. */
export function serialRoad(blueModule: SerialPlugin): PrinterRoad {
  /** Counts up whenever searching is stopped: a restart that is still pausing then starts nothing. */
  let stops = 0

  const disconnectAll = () => succeed(done => blueModule.disconnectAll(done))

  async function discoverBluetooth(onFound: OnFound) {
    blueModule.searchBT(({ success, data }) => {
      if (success && data?.name)
        onFound({ devices: [{ deviceId: data.address, name: data.name }] })
    })
  }

  async function stopDiscoverBluetooth() {
    stops++
    blueModule.stopSearch()
  }

  return {
    async checkBluetooth() {
      await succeed(done => blueModule.hasPermission(done))
      const { success: isOn } = await answerOf(done => blueModule.isOpen(done))
      if (isOn)
        return
      await succeed(done => blueModule.openBT(done))
      await delay(SWITCH_ON_PAUSE)
    },
    discoverBluetooth,
    async restartDiscoverBluetooth(onFound) {
      stopDiscoverBluetooth()
      const own = stops
      await delay(STOP_SEARCH_PAUSE)
      if (own === stops)
        await discoverBluetooth(onFound)
    },
    stopDiscoverBluetooth,
    async pairBluetooth(mac) {
      const bonded = await succeed<{ address: string }[]>(done => blueModule.listBondedBT(done))
      if (bonded?.some(({ address }) => address === mac))
        return
      // Its other successes only tell how far it has come.
      await succeed(done => blueModule.pairBT({ mac }, answer => (!answer.success || answer.msg === PAIRED) && done(answer)))
    },
    async connectBluetooth({ deviceId }) {
      for (let retries = 0; ; retries++) {
        await disconnectAll()
        const { success, msg } = await answerOf(done => blueModule.connect({ MACAddress: deviceId, ...SERIAL_PORT }, done))
        if (success)
          return
        if (retries === ERROR_REPEAT_TIMES)
          throw new PrintFailure(msg)
      }
    },
    async sendData(_, bytes) {
      try {
        await succeed(done => blueModule.sendBytes(Array.from(new Uint8Array(bytes)), done))
      }
      catch (failure) {
        disconnectAll().catch(logFailure)
        throw failure
      }
    },
    // The connection stays until the next one closes it: the plug-in may still be sending.
    async disconnectBluetooth() {},
    async closeBluetooth() {},
  }
}
