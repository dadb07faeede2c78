import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { showModal } from '@/common/utils/plugin'
import { useLeavePage } from './useLeavePage'

/**
 * One way out of a page. Once it is taken, a second tap, another button or a timer finds the page
 * left and does nothing, until the user comes back to it.
 */
export function useWayOut() {
  const closePage = useLeavePage()
  let isLeft = false
  let isClosed = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  onShow(() => {
    isLeft = false
  })
  onBeforeUnmount(() => {
    isLeft = isClosed = true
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

  /** For a page that lacks what it was to be opened with: it says so, if there is something to say, and closes. */
  function giveUp(content?: string) {
    if (content)
      showModal({ title: '提示', content, showCancel: false, maskClick: false, success: () => closePage() })
    else
      closePage()
  }

  return {
    leave,
    leaveLater,
    /** The plain way out: this page closes, whatever has opened above it. */
    back: () => leave(closePage),
    backLater: (delay: number) => leaveLater(closePage, delay),
    giveUp,
    /** A way out has been taken; the user may come back. */
    isLeft: () => isLeft,
    /** The page is gone for good: a late answer has nobody to tell. */
    isClosed: () => isClosed,
  }
}
