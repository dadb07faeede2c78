/** As for a finger. */
const LONG_PRESS = 350
const SLACK = 10

/** The platform knows a long press of a finger only. In a browser, a mouse button that is held makes one too. */
export function longPressWithMouse(): void {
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
  // #endif
}
