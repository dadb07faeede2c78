/** Opens an address outside the app: the system's browser, or the store that the address names. */
export function openOutside(url: string): void {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url, failure => console.warn('openURL', failure))
  // #endif
  // #ifdef H5
  window.open(url, '_blank', 'noopener')
  // #endif
}
