type SystemInfo = UniApp.GetSystemInfoResult

let known: SystemInfo | undefined

/** The device never changes while the app runs, and asking it is slow on phones. */
export function systemInfo(): SystemInfo {
  return known ??= uni.getSystemInfoSync()
}

export function isIOS(): boolean {
  return systemInfo().platform === 'ios'
}

/** The web build: no native windows, rights or settings pages. */
export function isWeb(): boolean {
  // #ifdef H5
  return true
  // #endif

  return false
}
