import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { askUser, showModal } from '@/common/utils/plugin'
import { popGestureOver } from '@/platform/pop-gesture'
import { ownPage } from './ownPage'
import { isSending } from './sending'
import { useLeavePage } from './useLeavePage'
import { usePageBack } from './usePageBack'

const UNSAVED = { title: '提示', content: '内容尚未保存，是否离开？' }

/**
 * One way out of a page. Once it is taken, a second tap, another button or a timer finds the page
 * left and does nothing, until the user comes back to it. While the page sends, it can't be left.
 */
export function useWayOut() {
  const page = ownPage()
  const closePage = useLeavePage()
  let isLeft = false
  let isClosed = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  let isAsking = false
  /** A way out that was taken while the user is asked whether to leave. It runs once the dialog is closed, since it starts from this page. */
  let waiting: (() => void) | undefined
  let holdsWork: () => boolean | Promise<boolean> = () => false

  onShow(() => {
    isLeft = isAsking = false
  })
  onBeforeUnmount(() => {
    isLeft = isClosed = true
    timers.forEach(clearTimeout)
  })

  function leave(way: () => void) {
    if (isAsking)
      waiting = way
    if (isLeft || isAsking || isSending(page))
      return
    isLeft = true
    way()
  }

  /** Leaves after a while, so that a toast can be read, unless the user has gone already. */
  function leaveLater(way: () => void, delay: number) {
    const timer = setTimeout(async () => {
      timers.delete(timer)
      await popGestureOver()
      leave(way)
    }, delay)
    timers.add(timer)
  }

  /**
   * The way back from a page whose typed work is kept nowhere else, by arrow, key or swipe: the user is asked
   * first, if he has changed something. Called while the page is set up; `levels` as for `usePageBack`.
   */
  function backFrom(isUnsaved: () => boolean | Promise<boolean>, way: () => void = closePage, levels?: () => number) {
    holdsWork = isUnsaved
    async function back() {
      if (isLeft || isAsking || isSending(page))
        return
      const answer = isUnsaved()
      waiting = undefined
      isAsking = answer !== false
      const goes = !(typeof answer === 'boolean' ? answer : await answer) || await askUser(UNSAVED)
      isAsking = false
      const out = waiting ?? (goes ? way : undefined)
      if (out)
        leave(out)
    }

    usePageBack(back, levels)
    return back
  }

  /** Closes a page that was opened without what it needs. `content`, if there is any, tells the user so first. */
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
    backFrom,
    /** Asks as the way back does, before a button puts something else in place of what is typed, or opens a page whose way back skips this one. */
    mayDropWork: async () => !await holdsWork() || askUser(UNSAVED),
    backLater: (delay: number) => leaveLater(closePage, delay),
    giveUp,
    /** A way out has been taken; the user may come back. */
    isLeft: () => isLeft,
    /** The page is gone for good: a late answer has nobody to tell. */
    isClosed: () => isClosed,
  }
}
