import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { isDialogPage } from '@/common/utils/navigation'
import { catchStrayTyping, ENTER, onStrayTyping } from '@/platform/scanner-typing'
import { ownPage } from './ownPage'
import { useNews } from './useNews'

interface TypingAbove {
  isWanted: () => boolean
  /** The address of a page that counts as a dialog. */
  alsoOn?: string
  /** Is told what was typed before the Enter. */
  enter: (typed: string) => void
}

/** A dialog may keep the keys while it fades, with the page on top again. */
const FADING = 1000

/** Hears what a scanner types while nothing but dialogs lie over the page. */
export function useTypingAbove({ isWanted, alsoOn, enter }: TypingAbove) {
  const page = ownPage()
  let begun = ''
  let hearsUntil = 0

  function isUnderDialogs(): boolean {
    const pages = getCurrentPages()
    const place = pages.indexOf(page!)
    return place >= 0 && pages.slice(place + 1).every(({ route }) => isDialogPage(route) || `/${route}` === alsoOn)
  }

  /** The start of a code whose dialog has closed under it. */
  function takeBegun(): string {
    const text = begun
    begun = ''
    return text
  }

  function hear(typed: string) {
    if (Date.now() > hearsUntil || !isWanted() || !isUnderDialogs())
      return
    if (typed === ENTER)
      enter(takeBegun())
    else
      begun += typed
  }

  useNews('onPageShow', () => {
    const top = getCurrentPages().at(-1)
    if (top && top !== page && isWanted() && isUnderDialogs())
      catchStrayTyping(top)
  })
  onHide(() => {
    hearsUntil = Infinity
  })
  onShow(() => {
    hearsUntil = Math.min(hearsUntil, Date.now() + FADING)
  })
  onBeforeUnmount(onStrayTyping(hear))

  return { takeBegun }
}
