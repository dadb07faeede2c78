/** As for a finger. */
const LONG_PRESS = 350
const SLACK = 10
/** A row that is drawn less far springs back. */
const DRAWN = 20

/** The platform knows long presses and swipes of a finger only. In a browser, a mouse makes them too. */
export function treatMouseAsFinger(): void {
  // #ifdef H5
  let timer: ReturnType<typeof setTimeout>
  let start = { x: 0, y: 0 }

  addEventListener('mousedown', ({ button, target, x, y }) => {
    if (button !== 0)
      return
    start = { x, y }
    const press = Object.assign(new CustomEvent('longpress', { bubbles: true }), { touches: [], changedTouches: [] })
    timer = setTimeout(() => target?.dispatchEvent(press), LONG_PRESS)
  }, true)
  addEventListener('mousemove', ({ x, y }) => {
    if (Math.hypot(x - start.x, y - start.y) > SLACK)
      clearTimeout(timer)
  }, true)
  addEventListener('mouseup', () => clearTimeout(timer), true)
  // Nor does a finger tap what it draws aside, or a button by which it draws the row back. A mere slip still clicks.
  addEventListener('click', (event) => {
    // Only a click of a mouse or a finger has a count and a place.
    if (event.detail && Math.abs(event.x - start.x) > DRAWN && (event.target as Element).closest('.uni-swipe'))
      event.stopPropagation()
  }, true)
  // #endif
}
