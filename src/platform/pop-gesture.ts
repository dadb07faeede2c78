import { delay } from 'es-toolkit'
import { isIOS, isWeb } from './system'

/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'> & {
  $page?: { meta: { isQuit?: boolean, popGesture?: string } }
}

const listeners = new WeakMap<PageWithWindow, () => void>()

/** Those that a swipe doesn't close. */
const barred = new WeakSet<PageWithWindow>()

function setPopGesture(page: PageWithWindow, isOn: boolean): void {
  page.$getAppWebview?.()?.setStyle({ popGesture: isOn ? 'close' : 'none' })
}

/** Whether the iPhone's swipe back closes the page by itself, which the page hears of when it is gone. */
export function allowPopGesture(page: PageWithWindow | undefined, isAllowed: boolean): void {
  if (!page)
    return
  isAllowed ? barred.delete(page) : barred.add(page)
  setPopGesture(page, isAllowed)
}

/** The first page and the dialogs. The framework gives them values of their own, which must not become an ordinary page's. */
function staysAnyway({ $page }: PageWithWindow): boolean {
  return $page!.meta.isQuit || $page!.meta.popGesture === 'none'
}

/**
 * For the page that another one is opened from. Until that is in sight, a swipe would still close this one,
 * but the framework would remove the new one, which could then never be left. Answers the operation that ends it.
 */
export function holdPopGesture(page: PageWithWindow | undefined): () => void {
  if (!page || isWeb() || !isIOS() || barred.has(page) || staysAnyway(page))
    return () => {}
  setPopGesture(page, false)
  return () => barred.has(page) || setPopGesture(page, true)
}

/** A completed swipe back runs the callback instead of closing the page. */
export function addPopGestureListener(page: PageWithWindow | undefined, callback?: () => void): void {
  if (!page || !callback)
    return
  allowPopGesture(page, false)
  listeners.set(page, callback)
}

/** An end that is never told must not hold the app up. */
const LONGEST = 3000

let swipe: Promise<void> | undefined
let end = () => {}

function follow({ type }: { type: 'start' | 'move' | 'end' }) {
  if (type === 'start')
    swipe = Promise.race([new Promise<void>(resolve => end = resolve), delay(LONGEST)])
  else if (type === 'end')
    end()
}

/**
 * Waits while a finger drags a page away. As it lifts, the framework removes whatever page is on top: until then
 * none may open or close by itself.
 */
export async function popGestureOver(): Promise<void> {
  await swipe
}

/** In px. */
const EDGE = 24
const FAR = 80

/** For the frame of a page: follows the system's swipes, and finds those that `addPopGestureListener` has taken from it. */
export function popGestureTouches(page: PageWithWindow | undefined) {
  if (!page || isWeb() || !isIOS())
    return {}
  page.$getAppWebview?.()?.addEventListener('popGesture', follow)
  let start: Touch | undefined
  return {
    touchstart({ touches }: TouchEvent) {
      start = touches.length === 1 && touches[0].clientX <= EDGE ? touches[0] : undefined
    },
    touchend({ changedTouches: [end] }: TouchEvent) {
      if (!start)
        return
      const way = end.clientX - start.clientX
      if (way >= FAR && way > 2 * Math.abs(end.clientY - start.clientY))
        listeners.get(page)?.()
      start = undefined
    },
  }
}
