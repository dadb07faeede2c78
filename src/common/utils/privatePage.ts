import { navigateTo } from './navigation'

let waiting: string | undefined

/** Opens a web page whose address holds a secret. In the query it would stay in the browser's history, and be logged with a failure. */
export function toPrivatePage(address: string): Promise<void> {
  waiting = address
  return navigateTo('/pages/webview', { fail: takePrivateAddress })
}

/** Gives the address to the web view, and forgets it. */
export function takePrivateAddress(): string | undefined {
  const address = waiting
  waiting = undefined
  return address
}
