import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { setEnablePullDownRefresh } from '@/common/utils/plugin'
import { ownPage } from '@/composables/ownPage'

/**
 * Keeps the page's pull-down refresh off from `hold` to `release`. The platform can only switch it for the
 * page in front: if this page is covered by another one, it is switched when this page shows again.
 */
export function usePullDownHold() {
  const page = ownPage()
  let isHeld = false
  let isOff = false

  function apply() {
    if (isHeld === isOff || getCurrentPages().at(-1) !== page)
      return
    setEnablePullDownRefresh(!isHeld)
    isOff = isHeld
  }

  function hold() {
    isHeld = true
    apply()
  }

  function release() {
    isHeld = false
    apply()
  }

  onShow(apply)
  onBeforeUnmount(release)

  return { hold, release }
}
