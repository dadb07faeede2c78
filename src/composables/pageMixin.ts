import type { PageWithKeyboard } from './pageKeyboard'
import { storage } from '@/common/utils/storage'
import { holdTaps } from '@/common/utils/taps'
import { holdBackWhileCovered } from './useOverlay'

interface PageInstance extends PageWithKeyboard {
  $mpType?: string
  hideInterval?: ReturnType<typeof setInterval>
}

/** What every page does, whatever it shows. A component or the app itself has the same hooks. */
export const pageMixin = {
  onShow(this: PageInstance) {
    if (this.$mpType !== 'page')
      return
    holdTaps()
    holdBackWhileCovered()
    uni.$emit('onPageShow')
  },
  onHide(this: PageInstance) {
    if (this.$mpType !== 'page')
      return
    this.digitalKeyboardRef?.close()
    clearInterval(this.hideInterval)
  },
  onBackPress(this: PageInstance, event: { from: string }) {
    // The app's own way back is never held.
    if (event.from === 'navigateBack' || storage.get('canGoBack') === true)
      return false
    uni.$emit('onBackPress', event)
    return true
  },
}
