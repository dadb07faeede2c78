import { onBeforeUnmount } from 'vue'
import { isDialogPage } from '@/common/utils/navigation'
import { ownPage } from '@/composables/ownPage'
import { useNews } from '@/composables/useNews'
import { BOX, hearAbove, onTyping } from '@/platform/scanner-typing'

interface CodeTyping {
  /** The address of a page that may cover this one without stopping the scanning, as any dialog may. */
  asksOn?: string
  /** A code that began in the box has ended in a dialog above it: the box still holds its first part. */
  emptyBox: () => void
  take: (code: string) => void
}

/** Takes the codes that a scanner types, as long as the page is in front or covered by nothing but dialogs and `asksOn`. */
export function useTypedCodes({ asksOn, emptyBox, take }: CodeTyping) {
  const page = ownPage()
  /** The parts of one code, by the field that each was typed into: a dialog that opens or closes during a scan cuts the code in two. */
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
