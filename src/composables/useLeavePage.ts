import { onShow } from '@dcloudio/uni-app'
import { closePage } from '@/common/utils/navigation'
import { ownPage } from './ownPage'

/**
 * Closes the page that the component stands on. When another page opens above it at that very
 * moment, it goes as soon as it is on top again: plain going back would close the other one.
 */
export function useLeavePage() {
  const page = ownPage()
  let isLeaving = false

  onShow(() => {
    if (isLeaving)
      closePage(page)
  })

  return () => {
    isLeaving = true
    return closePage(page)
  }
}
