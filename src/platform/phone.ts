import { PlatformFailure } from './failure'
// #ifdef APP-PLUS
import { askAndroid } from './rights'
// #endif
import { systemInfo } from './system'

/** Android lets an app dial only with a right of its own. */
export async function mayCall(): Promise<boolean> {
  // #ifdef APP-PLUS
  if (systemInfo().platform === 'android')
    return askAndroid('android.permission.CALL_PHONE')
  // #endif
  return true
}

/** Hands a number to the phone's dialler. */
export async function call(phoneNumber: string): Promise<UniApp.GeneralCallbackResult> {
  if (!phoneNumber)
    throw new PlatformFailure('makePhoneCall:fail no number')
  return await uni.makePhoneCall({ phoneNumber }) as UniApp.GeneralCallbackResult
}
