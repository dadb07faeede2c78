import { systemInfo } from './system'

/** Rights as the platform's own authorisation record names them. */
export type RightKind
  = | 'albumAuthorized'
    | 'cameraAuthorized'
    | 'bluetoothAuthorized'
    | 'microphoneAuthorized'
    | 'locationAuthorized'
    | 'locationAccuracy'
    | 'notificationAuthorized'
    | 'notificationBadgeAuthorized'
    | 'notificationSoundAuthorized'
    | 'phoneCalendarAuthorized'

/** The four characters 'grnt' that iOS answers for a granted recording right. */
const RECORDING_GRANTED = 1735552628

/** The state of one right; nothing where the platform keeps no record of it. */
export function rightState(kind: RightKind): string | undefined {
  // #ifdef APP-PLUS
  return (uni.getAppAuthorizeSetting() as unknown as Record<string, string | undefined>)[kind]
  // #endif

  return undefined
}

export function openAppSettings(): void {
  // #ifdef APP-PLUS
  uni.openAppAuthorizeSetting({ fail: (failure: unknown) => console.warn('openAppAuthorizeSetting', failure) })
  // #endif
  // #ifdef H5
  // No page can open them.
  uni.showToast({ title: '请在浏览器设置中允许后重试', icon: 'none' })
  // #endif
}

/**
 * Asks the system for a right that it only grants on request. Answers `undefined`, not a promise, if there
 * is no such request for the kind.
 */
export function askRight(kind: RightKind): Promise<boolean> | undefined {
  // #ifdef APP-PLUS
  const { platform } = systemInfo()
  if (platform === 'ios' && kind === 'microphoneAuthorized')
    return askRecording()
  if (platform === 'android' && kind === 'microphoneAuthorized')
    return askAndroid('android.permission.RECORD_AUDIO')
  if (platform === 'android' && kind === 'cameraAuthorized')
    return askAndroid('android.permission.CAMERA')
  // #endif
  return undefined
}

/**
 * Asks for the right to the album before the album is opened. On Android 13 the platform would else ask while it opens
 * the album, and take the answer for both a yes and a no: what the user picks there would be lost.
 */
export async function prepareAlbum(): Promise<void> {
  // #ifdef APP-PLUS
  const { platform, osVersion } = systemInfo()
  if (platform === 'android' && Number.parseInt(osVersion) === 13)
    await askAndroid('android.permission.READ_MEDIA_IMAGES')
  // #endif
}

// #ifdef APP-PLUS
function askRecording(): Promise<boolean> {
  return new Promise((resolve) => {
    const session = plus.ios.importClass('AVAudioSession').sharedInstance()
    resolve(session.recordPermission() === RECORDING_GRANTED)
  })
}

export function askAndroid(...permissions: string[]): Promise<boolean> {
  return new Promise((resolve) => {
    plus.android.requestPermissions(
      permissions,
      ({ granted }: { granted: string[] }) => resolve(permissions.every(permission => granted.includes(permission))),
      () => resolve(false),
    )
  })
}
// #endif
