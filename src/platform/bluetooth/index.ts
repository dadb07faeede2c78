/* eslint-disable perfectionist/sort-imports -- each build has imports of its own */
import type { LowEnergy, SerialPlugin } from './types'
// #ifdef APP-PLUS
import { askAndroid } from '../rights'
import { isIOS, systemInfo } from '../system'
import { phoneLowEnergy } from './phone'
// #endif
// #ifdef H5
import { browserLowEnergy } from './browser'
// #endif

export type * from './types'

/** Whoever packs the app for Android adds this plug-in. */
const SERIAL_PLUGIN = 'XM-Bluetooth2Module'

/** The one way in which this device speaks to a printer; neither where it can't. */
export function deviceBluetooth(): { lowEnergy?: LowEnergy, blueModule?: SerialPlugin } {
  // #ifdef APP-PLUS
  return isIOS() ? { lowEnergy: phoneLowEnergy() } : { blueModule: uni.requireNativePlugin(SERIAL_PLUGIN) }
  // #endif
  // #ifdef H5

  return navigator.bluetooth ? { lowEnergy: browserLowEnergy(navigator.bluetooth) } : {}
  // #endif
}

/** From Android 12 on an app has to ask before it looks for a printer and speaks to it. Older ones know no such rights. */
const FIRST_TO_ASK = 12

export async function mayUseBluetooth(): Promise<boolean> {
  // #ifdef APP-PLUS
  if (!isIOS() && Number.parseInt(systemInfo().osVersion) >= FIRST_TO_ASK)
    return askAndroid('android.permission.BLUETOOTH_SCAN', 'android.permission.BLUETOOTH_CONNECT')
  // #endif
  return true
}

/** An older Android names no devices to an app without the right to the position: they might tell it where the phone is. */
export async function mayFindPrinters(): Promise<boolean> {
  // #ifdef APP-PLUS
  if (!isIOS() && Number.parseInt(systemInfo().osVersion) < FIRST_TO_ASK)
    return askAndroid('android.permission.ACCESS_FINE_LOCATION')
  // #endif
  return true
}
