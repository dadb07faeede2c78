import { onBackPress } from '@dcloudio/uni-app'
import { passOver } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { onLoad } from '@/platform/page-load'
import { addPopGestureListener } from '@/platform/pop-gesture'
import { ownPage } from './ownPage'
import { keyboardTakesBack } from './pageKeyboard'
import { isBackFree } from './useOverlay'

/**
 * A page's own way out: the back key, the drawn arrow and the swipe all run `leave` instead of
 * closing the page. While an overlay is open, the press belongs to the overlay.
 *
 * With `levels`, the way out is nothing but going back so many pages. Then an iPhone's own swipe may close
 * the page: if it brings up one of the pages in between, that one closes by itself.
 */
export function usePageBack(leave: () => void, levels?: () => number) {
  const page = ownPage()

  onBackPress(({ from }) => {
    if (from === 'navigateBack' || !isBackFree())
      return false
    if (!keyboardTakesBack())
      leave()
    return true
  })
  onLoad(() => {
    if (levels)
      passOver(page, levels())
    else
      addPopGestureListener(page, () => isBackFree() ? leave() : announce('onBackPress'))
  })
}
