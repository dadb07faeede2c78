import { getCurrentInstance, nextTick, onBeforeUnmount } from 'vue'
import { isIOS } from './system'

/*
 * An iPhone short of memory throws away what a page shows, mostly while the app is out of sight. The
 * framework then draws the page anew, out of the elements as the script remembers them.
 */

// #ifdef APP-PLUS
/** Carries what the pages tell the script. */
declare const UniServiceJSBridge: Record<'subscribe' | 'unsubscribe', (name: string, hear: (news: unknown, pageId: string) => void) => void>
// #endif

/** An element as the script has it. */
interface ScriptElement {
  style: unknown
  setAttribute: (name: string, value: unknown) => void
}

/**
 * Runs when the page of the component being set up has been drawn anew: it stands at its top, its
 * canvases are empty, and nothing on it is observed any more.
 */
export function onRedrawn(hook: () => void): void {
  // #ifdef APP-PLUS
  const page = getCurrentInstance()!.root.proxy as unknown as { $page: { id: number } }
  const hear = (_: unknown, pageId: string) => {
    // The framework gets the same event after this listener, and sends the page's elements with the next update.
    if (Number(pageId) === page.$page.id)
      setTimeout(() => nextTick(hook))
  }
  UniServiceJSBridge.subscribe('onWebviewReady', hear)
  onBeforeUnmount(() => UniServiceJSBridge.unsubscribe('onWebviewReady', hear))
  // #endif
}

let isWhole = false

/** The framework remembers only the last change of an element's style. From now on it keeps the whole style, for all elements of this kind. */
export function rememberStyles(element: ScriptElement): void {
  // #ifdef APP-PLUS
  if (isWhole || !isIOS())
    return
  isWhole = true
  const kind: ScriptElement = Object.getPrototypeOf(element)
  const { setAttribute } = kind
  kind.setAttribute = function (name, value) {
    const { style } = this
    setAttribute.call(this, name, value)
    if (name === 'style' && typeof style === 'object' && typeof value === 'object')
      this.style = { ...style, ...value }
  }
  // #endif
}
