/** Opens an address outside the app: the system's browser, or the store that the address names. */
export function openOutside(url: string): void {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url, failure => console.warn('openURL', failure))
  // #endif
  // #ifdef H5
  window.open(url, '_blank', 'noopener')
  // #endif
}

/** Whether this is the browser of WeChat on a phone, which drops a download without a word. */
export function dropsDownloads(): boolean {
  // #ifdef H5
  return /Mobile.*MicroMessenger/.test(navigator.userAgent)
  // #endif

  return false
}

/** An address as another phone can open it: one without a host means the host that served the app. */
export function shareable(url: string): string {
  // #ifdef H5
  if (url.startsWith('/'))
    return location.origin + url
  // #endif
  return url
}

const SITE = 'site '

/** Remembers, for this browser tab and its reloads, that the app itself leads to a site. `address` is encoded, as in a query. */
export function leadTo(address: string): void {
  // #ifdef H5
  try {
    sessionStorage.setItem(SITE + hostOf(decodeURIComponent(address)), 'yes')
  }
  catch (failure) {
    // Without the note, the user is asked before a foreign site opens. The company's own pages open all the same.
    console.warn('site', failure)
  }
  // #endif
}

/** Whether the app itself has led to a site. In a browser, somebody's link or a page that has opened the app can lead there, too. */
export function hasLedTo(address: string): boolean {
  // #ifdef H5
  return sessionStorage.getItem(SITE + hostOf(address)) !== null
  // #endif

  return true
}

/** The host that a browser would ask for an address, however it is written. */
export function hostOf(address: string): string {
  // #ifdef H5
  return Object.assign(document.createElement('a'), { href: address }).host
  // #endif

  return address.replace(/^\w+:\/\/|\/.*$/g, '')
}
