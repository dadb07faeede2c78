import type { OnAnswer, OnFound, PluginAnswer, SerialPlugin } from '@/platform/bluetooth'
import { ERROR_REPEAT_TIMES } from '@/common/config/constants'
import { delay } from '@/common/utils/printUtils'
import { logFailure, PrintFailure } from '../failure'

const SERIAL_PORT = '00001101-0000-1000-8000-00805f9b34fb'
const SLEEP_TIME = 50
const SWITCH_ON_PAUSE = 2000
const STOP_SEARCH_PAUSE = 1000
const PAIRED = '成功配对'

const PATIENCE = 10_000
/** Android itself gives up connecting sooner than this, and reports it. */
const CONNECT_PATIENCE = 20_000
/** The user may have to type the printer's code, or to switch Bluetooth on. */
const USER_PATIENCE = 60_000
/** A printer with little memory takes its bytes no faster than it prints them. */
const PATIENCE_PER_BYTE = 2

type Call<Data> = (onAnswer: OnAnswer<Data>) => void

const SILENCE = { success: false, msg: '打印机没有响应，请检查后重试' }

/** Gives up after `patience` milliseconds: the plug-in waits for a silent printer for ever, and that would hold up the next receipt. */
function answerOf<Data>(call: Call<Data>, patience?: number): Promise<PluginAnswer<Data>> {
  return new Promise((resolve) => {
    const silence = patience && setTimeout(resolve, patience, SILENCE)
    call((answer) => {
      clearTimeout(silence)
      resolve(answer)
    })
  })
}

async function succeed<Data>(call: Call<Data>, patience?: number): Promise<Data | undefined> {
  const { success, msg, data } = await answerOf(call, patience)
  if (!success)
    throw new PrintFailure(msg)
  return data
}

/** The single steps of printing through Android's plug-in; `serialRoad` puts them together. */
export function serialSteps(blueModule: SerialPlugin) {
  const disconnectAndroid = () => succeed(done => blueModule.disconnectAll(done), PATIENCE)

  async function openBTAndroid() {
    const { success: isOn } = await answerOf(done => blueModule.isOpen(done), PATIENCE)
    if (isOn)
      return
    await succeed(done => blueModule.openBT(done), USER_PATIENCE)
    await delay(SWITCH_ON_PAUSE)
  }

  /** Resolves with the first answer, which never comes when no device is near. */
  function searchBTAndroid(onFound: OnFound) {
    return answerOf(done => blueModule.searchBT((answer) => {
      const { success, data } = answer
      if (success && data?.name)
        onFound({ devices: [{ deviceId: data.address, name: data.name }] })
      done(answer)
    }))
  }

  function stopSearchAndroid() {
    blueModule.stopSearch()
    return delay(STOP_SEARCH_PAUSE)
  }

  async function isBondedBTAndroid(mac: string): Promise<boolean> {
    const bonded = await succeed<{ address: string }[]>(done => blueModule.listBondedBT(done), PATIENCE)
    return (bonded ?? []).some(({ address }) => address === mac)
  }

  async function pairBTAndroid(mac: string) {
    // The plug-in reports each step of the pairing as a success, too.
    await succeed(done => blueModule.pairBT({ mac }, answer => (!answer.success || answer.msg === PAIRED) && done(answer)), USER_PATIENCE)
  }

  async function connectAndroid(mac: string) {
    for (let retries = 0; ; retries++) {
      await disconnectAndroid()
      const answer = await answerOf(done => blueModule.connect({ MACAddress: mac, uuid: SERIAL_PORT, sleepTime: SLEEP_TIME }, done), CONNECT_PATIENCE)
      if (answer.success)
        return
      if (answer === SILENCE || retries === ERROR_REPEAT_TIMES)
        throw new PrintFailure(answer.msg)
    }
  }

  /** The plug-in has one connection, and takes no address for it. */
  async function sendBytesAndroid(_mac: string, bytes: ArrayBuffer) {
    try {
      await succeed(done => blueModule.sendBytes(Array.from(new Uint8Array(bytes)), done), PATIENCE + PATIENCE_PER_BYTE * bytes.byteLength)
    }
    catch (failure) {
      disconnectAndroid().catch(logFailure)
      throw failure
    }
  }

  return {
    hasPermissionAndroid: () => succeed(done => blueModule.hasPermission(done), USER_PATIENCE),
    isSupportAndroid: () => succeed(done => blueModule.isSupport(done)),
    openBTAndroid,
    closeBTAndroid: () => answerOf(done => blueModule.closeBT(done)),
    searchBTAndroid,
    stopSearchAndroid,
    isBondedBTAndroid,
    pairBTAndroid,
    connectAndroid,
    checkConnectAndroid: (mac: string) => answerOf(done => blueModule.checkConnect({ mac, uuid: SERIAL_PORT }, done)),
    sendBytesAndroid,
    disconnectAndroid,
  }
}
