import { onShow } from '@dcloudio/uni-app'
import { closePage } from '@/common/utils/navigation'
import { ownPage } from './ownPage'

/**
 * Closes the page that the component stands on. When another page opens above it at that very
 * moment, it is closed once it is on top again: simply going back would close the page above.
 */
export function useLeavePage() {
  const page = ownPage()
  let isLeaving = false

  async function leave() {
    isLeaving = true
    isLeaving = !await closePage(page)
  }

  onShow(() => {
    if (isLeaving)
      leave()
  })

  return leave
}
