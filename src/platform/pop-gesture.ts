import { delay } from 'es-toolkit'
import { isIOS, isWeb } from './system'

/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'> & {
  $page?: { meta: { isQuit?: boolean, popGesture?: string } }
}

const listeners = new WeakMap<PageWithWindow, () => void>()

/** Pages that a swipe doesn't close. */
const barred = new WeakSet<PageWithWindow>()

function setPopGesture(page: PageWithWindow, isOn: boolean): void {
  page.$getAppWebview?.()?.setStyle({ popGesture: isOn ? 'close' : 'none' })
}

/** Sets whether the iPhone's swipe back closes the page by itself. If so, the page is closed before it hears of the swipe. */
export function allowPopGesture(page: PageWithWindow | undefined, isAllowed: boolean): void {
  if (!page)
    return
  isAllowed ? barred.delete(page) : barred.add(page)
  setPopGesture(page, isAllowed)
}

/** The first page and the dialogs: no swipe closes them, and the end of `holdPopGesture` must not change that. */
function staysAnyway({ $page }: PageWithWindow): boolean {
  return $page!.meta.isQuit || $page!.meta.popGesture === 'none'
}

/**
 * Bars the swipe back on a page while another one opens above it. Such a swipe would close the lower page, but the
 * framework would take the new one for closed, and the user could never leave it. Returns a function that allows
 * the swipe again.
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

/** Milliseconds after which a swipe counts as over: its end may never be told. */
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
 * Waits until a finger that drags a page away has lifted. The framework then removes whatever page is on top, so the
 * app must neither open nor close one before.
 */
export async function popGestureOver(): Promise<void> {
  await swipe
}

/** A swipe back begins this near the left edge, and goes this far. In px. */
const EDGE = 24
const FAR = 80

/** For the frame of a page: follows the swipes that the system handles, and finds those that `addPopGestureListener` handles instead. */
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
