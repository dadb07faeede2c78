import { onBackPress } from '@dcloudio/uni-app'
import { addPopGestureListener } from '@/common/utils/index'
import { storage } from '@/common/utils/storage'
import { onLoad } from '@/platform/page-load'

/**
 * A page's own way out: the back key, the drawn arrow and the swipe all run `leave` instead of
 * closing the page. While an overlay is open, the press belongs to the overlay.
 */
export function usePageBack(leave: () => void) {
  onBackPress(({ from }) => {
    if (from === 'navigateBack' || storage.get('canGoBack') !== true)
      return false
    leave()
    return true
  })
  onLoad(() => addPopGestureListener(getCurrentPages().at(-1), leave))
}
