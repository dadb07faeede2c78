import { onShow } from '@dcloudio/uni-app'
import { isDialogPage } from '@/common/utils/navigation'
import { ownPage } from './ownPage'
import { useNews } from './useNews'

/**
 * Runs whenever the user comes to the page, but not when a dialog or a message over it was closed:
 * without network, closing the message of a failed reload would begin the next reload, and so on for ever.
 */
export function useArrival(arrive: () => void) {
  const page = ownPage()
  let cameFrom: string | undefined

  useNews('onPageShow', (shown) => {
    if (shown !== page)
      cameFrom = shown.route
  })

  onShow(() => {
    const isBackFromOverlay = isDialogPage(cameFrom)
    cameFrom = undefined
    if (!isBackFromOverlay)
      arrive()
  })
}
