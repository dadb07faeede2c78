import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'

/**
 * One way out of a page. Once it is taken, a second tap, another button or a timer finds the page
 * left and does nothing, until the user comes back to it.
 */
export function useWayOut() {
  let isLeft = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  onShow(() => {
    isLeft = false
  })
  onBeforeUnmount(() => {
    isLeft = true
    timers.forEach(clearTimeout)
  })

  function leave(way: () => void) {
    if (isLeft)
      return
    isLeft = true
    way()
  }

  /** Leaves after a while, so that a toast can be read, unless the user has gone already. */
  function leaveLater(way: () => void, delay: number) {
    const timer = setTimeout(() => {
      timers.delete(timer)
      leave(way)
    }, delay)
    timers.add(timer)
  }

  return { leave, leaveLater, isLeft: () => isLeft }
}
