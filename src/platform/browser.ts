/** Opens an address outside the app: the system's browser, or the store that the address names. */
export function openOutside(url: string): void {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url, failure => console.warn('openURL', failure))
  // #endif
  // #ifdef H5
  window.open(url, '_blank', 'noopener')
  // #endif
}

/** An address as another phone can open it: one without a host means the host that served the app. */
export function shareable(url: string): string {
  // #ifdef H5
  if (url.startsWith('/'))
    return location.origin + url
  // #endif
  return url
}

/** Whether somebody's link or typed address has opened the page in front. The platform marks the steps of the app itself, also for a reload. */
export function cameByAddress(): boolean {
  // #ifdef H5
  return !history.state?.__type__
  // #endif

  return false
}

/** The host that a browser would ask for an address, however it is written. */
export function hostOf(address: string): string {
  // #ifdef H5
  return Object.assign(document.createElement('a'), { href: address }).host
  // #endif

  return address.replace(/^\w+:\/\/|\/.*$/g, '')
}
