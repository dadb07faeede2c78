import { isIOS, isWeb } from './system'

/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'>

const listeners = new WeakMap<PageWithWindow, () => void>()

/** Whether the iPhone's swipe back closes the page by itself, which the page hears of when it is gone. */
export function allowPopGesture(page: PageWithWindow | undefined, isAllowed: boolean): void {
  page?.$getAppWebview?.()?.setStyle({ popGesture: isAllowed ? 'close' : 'none' })
}

/** A completed swipe back runs the callback instead of closing the page. */
export function addPopGestureListener(page: PageWithWindow | undefined, callback?: () => void): void {
  if (!page || !callback)
    return
  allowPopGesture(page, false)
  listeners.set(page, callback)
}

/** In px. */
const EDGE = 24
const FAR = 80

/** For the frame of a page: finds the swipes that `addPopGestureListener` has taken from the system. */
export function popGestureTouches(page: PageWithWindow | undefined) {
  if (!page || isWeb() || !isIOS())
    return {}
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
