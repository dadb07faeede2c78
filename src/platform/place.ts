import { PlatformFailure } from './failure'
import { isWeb } from './system'

export type Place = UniApp.ChooseLocationSuccess

/** Opens another app by its link; tells when the phone has no such app. A browser counts as such a phone. */
export function openApp(link: string, onMissing: () => void): void {
  if (isWeb())
    return onMissing()
  plus.runtime.openURL(link, onMissing)
}

/** Lets the user pick a place on a map. Rejects when he cancels, and in a browser, which has no map. */
export async function choosePlace(around: { latitude: number, longitude: number, keyword?: string }): Promise<Place> {
  if (isWeb())
    throw new PlatformFailure('chooseLocation:fail no map')
  // A web build with this call would carry a whole map.
  // #ifndef H5
  return uni.chooseLocation(around as UniApp.ChooseLocationOptions)
  // #endif
}
