import { openAppSettings, rightState } from './rights'
import { isIOS, isWeb } from './system'

/** A position in GCJ-02, the coordinates that mainland maps and the back end use. */
export interface Fix extends UniApp.GetLocationSuccess {
  address?: Address
}

export interface Address {
  province?: string
  city?: string
  district?: string
  street?: string
  streetNum?: string
  poiName?: string
}

/** Without it a phone under a roof may look for satellites for ever. */
const PATIENCE = 30_000

export async function mayUsePosition(): Promise<boolean> {
  if (!isWeb())
    return rightState('locationAuthorized') === 'authorized'
  const right = await navigator.permissions?.query({ name: 'geolocation' })
  return right?.state === 'granted'
}

/** Whether the system's position service is on, for whatever app. */
export function isPositionServiceOn(): boolean {
  return isWeb() || uni.getSystemSetting().locationEnabled
}

export function openPositionSettings(): void {
  // iOS lets an app open its own settings page only.
  if (isWeb() || isIOS())
    return openAppSettings()
  const settings = plus.android.newObject('android.content.Intent', 'android.settings.LOCATION_SOURCE_SETTINGS')
  plus.android.invoke(plus.android.runtimeMainActivity(), 'startActivity', settings)
}

/**
 * An Android phone looks for satellites only if asked to be exact, which takes some seconds. Else its fix may be a
 * kilometre off: lists, which want no address, make do with that. An iPhone is never asked to be exact: it is within a
 * hundred metres after two seconds anyway, and if asked, it always takes ten.
 */
async function takePhonesFix(geocode: boolean): Promise<Fix> {
  // Else a phone answers with its last fix for another second, though that may be rough and have no address.
  Object.assign(plus.geolocation, { lastPosition: null })
  try {
    return await uni.getLocation({ type: 'gcj02', geocode, isHighAccuracy: geocode && !isIOS(), highAccuracyExpireTime: PATIENCE })
  }
  catch (failure) {
    // An iPhone that has found the place, but no address for it, says that it has found nothing.
    if (geocode && isIOS())
      return takePhonesFix(false)
    throw failure
  }
}

/** Takes one fix. A browser knows no addresses, and GCJ-02 only with a map key, so its GPS coordinates are converted here. */
export async function takeFix(geocode = false): Promise<Fix> {
  if (!isWeb())
    return takePhonesFix(geocode)
  const fix = await uni.getLocation({ type: 'wgs84', highAccuracyExpireTime: PATIENCE })
  return { ...fix, ...toGcj02(fix) }
}

interface Coordinates {
  latitude: number
  longitude: number
}

/** The ellipsoid that GCJ-02 is computed on: its radius and squared eccentricity. */
const RADIUS = 6378245
const ECCENTRICITY = 0.006693421622965943

/** A sum of sine waves with the given amplitudes and frequencies (in half turns per degree). */
function waves(x: number, ...terms: [amplitude: number, frequency: number][]): number {
  return terms.reduce((sum, [amplitude, frequency]) => sum + amplitude * Math.sin(x * frequency * Math.PI), 0) * 2 / 3
}

/** GPS coordinates to GCJ-02, which shifts every place in mainland China by some hundred metres. */
export function toGcj02({ latitude, longitude }: Coordinates): Coordinates {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { latitude, longitude }

  const x = longitude - 105
  const y = latitude - 35
  const common = waves(x, [20, 6], [20, 2])
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * Math.sqrt(Math.abs(x))
    + common + waves(y, [20, 1], [40, 1 / 3], [160, 1 / 12], [320, 1 / 30])
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * Math.sqrt(Math.abs(x))
    + common + waves(x, [20, 1], [40, 1 / 3], [150, 1 / 12], [300, 1 / 30])

  const radians = latitude * Math.PI / 180
  const curve = 1 - ECCENTRICITY * Math.sin(radians) ** 2
  const meridian = RADIUS * (1 - ECCENTRICITY) / curve ** 1.5
  const parallel = RADIUS / Math.sqrt(curve) * Math.cos(radians)
  return {
    latitude: latitude + north / meridian * 180 / Math.PI,
    longitude: longitude + east / parallel * 180 / Math.PI,
  }
}
