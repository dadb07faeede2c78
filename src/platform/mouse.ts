/** As for a finger. */
const LONG_PRESS = 350
const SLACK = 10

/** The platform knows long presses and swipes of a finger only. In a browser, a mouse makes them too. */
export function treatMouseAsFinger(): void {
  // #ifdef H5
  let timer: ReturnType<typeof setTimeout>
  let start = { x: 0, y: 0 }
  const hasLeft = ({ x, y }: MouseEvent) => Math.hypot(x - start.x, y - start.y) > SLACK

  addEventListener('mousedown', ({ button, target, x, y }) => {
    if (button !== 0)
      return
    start = { x, y }
    const press = Object.assign(new CustomEvent('longpress', { bubbles: true }), { touches: [], changedTouches: [] })
    timer = setTimeout(() => target?.dispatchEvent(press), LONG_PRESS)
  }, true)
  addEventListener('mousemove', event => hasLeft(event) && clearTimeout(timer), true)
  addEventListener('mouseup', () => clearTimeout(timer), true)
  // Nor does a finger tap a row that it has drawn aside. On a button a mouse may slip.
  addEventListener('click', (event) => {
    if (event.detail && hasLeft(event) && (event.target as Element).closest('.uni-swipe_text--center'))
      event.stopPropagation()
  }, true)
  // #endif
}
