import { onLoad as onPageLoad } from '@dcloudio/uni-app'
import { isWeb } from './system'

function decode(value: string): string {
  try {
    return decodeURIComponent(value)
  }
  catch {
    // An opener that didn't encode: "100%" means just that.
    return value
  }
}

function decodeAll(query: AnyObject): AnyObject {
  return Object.fromEntries(Object.entries(query).map(([name, value]) => [name, typeof value === 'string' ? decode(value) : value]))
}

/**
 * Runs when the page is opened, with its parameters as the opener meant them: the web runtime has
 * decoded them by then, the phone's has not. An opener encodes once, and a page never decodes.
 */
export function onLoad(hook: (query: AnyObject) => unknown): void {
  onPageLoad((query = {}) => hook(isWeb() ? query : decodeAll(query)))
}
