import { isBackOn } from '@/common/utils/navigation'
import { ownPage } from './ownPage'

/**
 * To ask as the page closes: whether the user comes back to the one below it. He doesn't when his login
 * has ended, or another page takes the place of this one.
 */
export function useStepBack(): () => Promise<boolean> {
  const pages = getCurrentPages()
  const below = pages[pages.findIndex(page => page === ownPage()) - 1]
  return async () => Boolean(below) && isBackOn(below)
}
