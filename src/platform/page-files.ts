import { delay } from 'es-toolkit'
import { isWeb } from './system'

/*
 * The phone build holds all pages. The web build fetches each when it is opened, and the platform
 * answers a failure with a bare page that has no way back: so the app fetches them itself.
 */

/** A network that takes longer for a page counts as gone. */
const PATIENCE = 20_000
const ANSWER_PATIENCE = 3000

/** The home tab comes with the app's own script. */
const fetched = new Set(['pages/home/index'])

export function isPageAtHand(route: string): boolean {
  // #ifdef H5
  return fetched.has(route)
  // #endif

  return true
}

/** Tells whether the page is at hand now. After a failure, the next call tries afresh. */
export function fetchPage(route: string): Promise<boolean> {
  return new Promise((resolve) => {
    if (isPageAtHand(route))
      return resolve(true)
    const timer = setTimeout(resolve, PATIENCE, false)
    uni.preloadPage({
      url: `/${route}`,
      success: () => fetched.add(route),
      fail: failure => console.warn('page', failure),
      complete() {
        clearTimeout(timer)
        resolve(fetched.has(route))
      },
    })
  })
}

/** Whether the host has another version of the app by now, without the files that this tab still asks for. */
export async function isReplaced(): Promise<boolean> {
  // #ifdef H5
  const script = document.querySelector('script[type=module]')!.getAttribute('src')!
  const ask = async () => {
    const answer = await fetch(location.pathname, { cache: 'no-store' })
    return answer.ok && !(await answer.text()).includes(script)
  }
  return await Promise.race([ask(), delay(ANSWER_PATIENCE)]).catch(() => false) ?? false
  // #endif

  return false
}

/** The page that the address names. A phone has no address. */
export function addressedPage(): string {
  // #ifdef H5
  return globalThis.location?.hash.replace(/^#\/?|\?.*/g, '') ?? ''
  // #endif

  return ''
}

/**
 * Taps on the platform's tab bar don't come through the app's navigation, so this hands them to `open`: in a browser
 * only those for a tab that is still to be fetched, on a phone all. While a phone loads the web view for its next
 * page, it lets one call wait and drops all others without a word.
 */
export function divertTabs(open: (url: string) => void): void {
  uni.addInterceptor('switchTab', {
    invoke({ url, from }: { url: string, from?: string }) {
      if (from !== 'tabBar' || (isWeb() && (url === '/' || isPageAtHand(url.slice(1)))))
        return
      open(url)
      return false
    },
  })
}

export function whenIdle(work: () => void): void {
  // #ifdef H5
  (window.requestIdleCallback ?? setTimeout)(work)
  // #endif
}
