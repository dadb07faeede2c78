import { onShow } from '@dcloudio/uni-app'
import { isDialogPage } from '@/common/utils/navigation'
import { ownPage } from './ownPage'
import { useNews } from './useNews'

/**
 * Runs whenever the user comes to the page, but not when a dialog or a message over it was closed:
 * without network, a reload after each failure that was read would keep the user here for ever.
 */
export function useArrival(arrive: () => void) {
  const page = ownPage()
  let cameFrom: string | undefined

  function remember() {
    const top = getCurrentPages().at(-1)
    if (top !== page)
      cameFrom = top?.route
  }

  useNews('onPageShow', remember)

  onShow(() => {
    const isBackFromOverlay = isDialogPage(cameFrom)
    cameFrom = undefined
    if (!isBackFromOverlay)
      arrive()
  })
}
