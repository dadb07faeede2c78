import { onBeforeUnmount } from 'vue'
import { isDialogPage } from '@/common/utils/navigation'
import { ownPage } from '@/composables/ownPage'
import { useNews } from '@/composables/useNews'
import { BOX, hearAbove, onTyping } from '@/platform/scanner-typing'

interface CodeTyping {
  /** The address of a page that counts as a dialog. */
  asksOn?: string
  /** A code that began in the box has ended in a dialog above it: the box still holds its first part. */
  emptyBox: () => void
  take: (code: string) => void
}

/** Hears what a scanner types into the page's code box, or above it while nothing but dialogs cover the page. */
export function useTypedCodes({ asksOn, emptyBox, take }: CodeTyping) {
  const page = ownPage()
  /** The parts of a code that the opening or closing of a dialog cuts in two: by field, in their order. */
  const parts = new Map<string, string>()

  function isInReach(): boolean {
    const pages = getCurrentPages()
    const place = pages.indexOf(page!)
    return place >= 0 && pages.slice(place + 1).every(({ route }) => isDialogPage(route) || `/${route}` === asksOn)
  }

  function end(field: string) {
    if (parts.has(BOX) && field !== BOX)
      emptyBox()
    const code = [...parts.values()].join('').trim()
    parts.clear()
    if (code)
      take(code)
  }

  onBeforeUnmount(onTyping(page, ({ field, text, isEnded }) => {
    if (!isInReach())
      return false
    parts.delete(field)
    if (text)
      parts.set(field, text)
    if (isEnded)
      end(field)
    return true
  }))

  useNews('onPageShow', () => {
    const top = getCurrentPages().at(-1)
    if (top && top !== page && isInReach())
      hearAbove(top)
  })
}
