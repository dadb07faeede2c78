import { systemInfo } from './system'

// #ifdef APP-PLUS
interface PlatformCache {
  calculate: (done: (bytes: number) => void) => void
  clear: (done: () => void) => void
}

/** The platform's types leave it out. */
const platformCache = () => (plus as unknown as { cache: PlatformCache }).cache
// #endif

/** The version of the installed app: of its latest update, where the phone has one. */
export async function installedVersion(): Promise<string> {
  // #ifdef APP-PLUS
  const { version } = await new Promise<PlusRuntimeWidgetInfo>(resolve => plus.runtime.getProperty(plus.runtime.appid!, resolve))
  if (version)
    return version
  // #endif
  return systemInfo().appVersion ?? ''
}

/** Bytes of pictures and pages that the phone keeps for the next time. A browser looks after its own. */
export async function cacheSize(): Promise<number> {
  // #ifdef APP-PLUS
  return new Promise(resolve => platformCache().calculate(resolve))
  // #endif

  return 0
}

/** Leaves the storage alone: logins and settings are no cache. */
export async function clearPlatformCache(): Promise<void> {
  // #ifdef APP-PLUS
  await new Promise<void>(resolve => platformCache().clear(resolve))
  // #endif
}
