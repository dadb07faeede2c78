import { onShow } from '@dcloudio/uni-app'
import { isDialogPage } from '@/common/utils/navigation'
import { getYearMonthDate } from '@/common/utils/timer'
import { ownPage } from './ownPage'
import { useNews } from './useNews'

/**
 * `arrive` runs whenever the user comes to the page, but not when a dialog or a message over it was closed: without network,
 * closing the message of a failed reload would begin the next reload, and so on for ever. `comeBack` runs in its place.
 * On a new day, closing a dialog or a message counts as coming: what the page calls today was yesterday.
 */
export function useArrival(arrive: () => void, comeBack?: () => unknown) {
  const page = ownPage()
  let cameFrom: string | undefined
  let day = getYearMonthDate()

  useNews('onPageShow', (shown) => {
    if (shown !== page)
      cameFrom = shown.route
  })

  onShow(() => {
    const today = getYearMonthDate()
    const isBackFromOverlay = isDialogPage(cameFrom) && today === day
    cameFrom = undefined
    day = today
    isBackFromOverlay ? comeBack?.() : arrive()
  })
}
