// #ifdef H5
import { isTextField } from './keyboard'
// #endif

/** A long press takes this many milliseconds, and may slip this many px: the platform's own limits for a finger. */
const LONG_PRESS = 350
const SLACK = 10
/** In px: a row that is swiped less far springs back. */
const DRAWN = 20

/** The platform knows long presses and swipes of a finger only. In a browser, a mouse makes them too. */
export function treatMouseAsFinger(): void {
  // #ifdef H5
  let timer: ReturnType<typeof setTimeout>
  let start = { x: 0, y: 0 }
  let pressed: EventTarget | null = null

  addEventListener('mousedown', ({ button, target, x, y }) => {
    pressed = target
    if (button !== 0)
      return
    start = { x, y }
    const press = Object.assign(new CustomEvent('longpress', { bubbles: true }), { touches: [], changedTouches: [] })
    timer = setTimeout(() => target?.dispatchEvent(press), LONG_PRESS)
  }, true)
  addEventListener('mousemove', (event) => {
    if (Math.hypot(event.x - start.x, event.y - start.y) > SLACK)
      clearTimeout(timer)
    // In a field a mouse marks text, and the row around it stays where it is.
    if (event.buttons && isTextField(pressed))
      event.stopPropagation()
  }, true)
  addEventListener('mouseup', () => clearTimeout(timer), true)
  // As with a finger, a swipe over a row is no click, even if it begins on one of the row's buttons. A press that only slips still is one.
  addEventListener('click', (event) => {
    // `detail` is 0 for a click that comes from a key or a script, and has no place.
    if (event.detail && Math.abs(event.x - start.x) > DRAWN && (event.target as Element).closest('.uni-swipe'))
      event.stopPropagation()
  }, true)
  // #endif
}
