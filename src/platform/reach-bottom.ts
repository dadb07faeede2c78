import { onReachBottom as onFirstReachBottom } from '@dcloudio/uni-app'
import { delay } from 'es-toolkit'
import { getCurrentInstance } from 'vue'

/** In ms: once the platform has told of a page's end, it overlooks for about this long that the end is reached again. */
const OVERLOOKED = 400
/** This near the end, in px, counts as at the end. */
const NEAR = 50

interface Place { scrollTop: number, scrollHeight: number, height: number }

function place(): Promise<Place> {
  return new Promise(resolve => uni.createSelectorQuery()
    .selectViewport()
    .fields({ size: true, scrollOffset: true }, found => resolve(found as Place))
    .exec())
}

/** For the page's web view: keeps it from telling the app's script of every frame of a scroll. Only the page's end is wanted there. */
const KEEP_SCROLL = `(function (tell) {
  UniViewJSBridge.publishHandler = function (name, news) { name === 'onPageScroll' || tell(name, news) }
})(UniViewJSBridge.publishHandler)`

/**
 * Runs when the page is scrolled to its end, and again if the same flick also reaches the end of the rows
 * that were added meanwhile. On a phone the page hears no `onPageScroll` any more.
 */
export function onReachBottom(hook: () => unknown): void {
  async function reach() {
    hook()
    const before = await place()
    await delay(OVERLOOKED)
    const { scrollTop, scrollHeight, height } = await place()
    if (scrollHeight > before.scrollHeight && scrollTop + height + NEAR >= scrollHeight)
      reach()
  }
  onFirstReachBottom(() => void reach())
  // #ifdef APP-PLUS
  const page = getCurrentInstance()!.root.proxy as unknown as Pick<Page.PageInstance, '$getAppWebview'>
  page.$getAppWebview?.().evalJS(KEEP_SCROLL)
  // #endif
}
