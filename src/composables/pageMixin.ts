import type { PageWithKeyboard } from './pageKeyboard'
import { getToken, isLoggedIn } from '@/common/utils/auth'
import { leaveSpent, requireLogin } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { storage } from '@/common/utils/storage'
import { holdTaps } from '@/common/utils/taps'
import { keyboardTakesBack } from './pageKeyboard'
import { isSending } from './sending'
import { holdBackWhileCovered, isBackFree } from './useOverlay'

interface PageInstance extends PageWithKeyboard {
  $mpType?: string
  route?: string
  hideInterval?: ReturnType<typeof setInterval>
}

const OPEN_TO_ALL = /^pages\/(?:system\/(?:login|password)\/|(?:init|message|modal|webview|upgrade\/popup)$)/
const TENANT_CHOICE = 'pages/system/tenant/tenant'

/** The login may have ended when the user comes back to a page: then he has to log in. While the app starts, `launch.ts` checks that. */
function guard(route = '') {
  if (OPEN_TO_ALL.test(route) || !storage.get('adLoaded', false, false))
    return
  if (!(route === TENANT_CHOICE ? getToken() : isLoggedIn()))
    requireLogin()
}

/** What every page does, whatever it shows. The hooks also run for components and the app itself, which are passed over. */
export const pageMixin = {
  onShow(this: PageInstance) {
    if (this.$mpType !== 'page')
      return
    guard(this.route)
    leaveSpent(this)
    holdTaps()
    holdBackWhileCovered()
    announce('onPageShow', this)
  },
  onHide(this: PageInstance) {
    if (this.$mpType !== 'page')
      return
    this.digitalKeyboardRef?.close()
    clearInterval(this.hideInterval)
  },
  onBackPress(this: PageInstance, event: { from: string }) {
    // Going back by the app's own code is never held up.
    if (event.from === 'navigateBack')
      return false
    if (keyboardTakesBack() || isSending(this))
      return true
    if (isBackFree())
      return false
    announce('onBackPress', event)
    return true
  },
}
