import type { Closing } from './useWrite'
import { askUser } from '@/common/utils/plugin'

/**
 * For what the server takes only once, and doesn't give back: whoever finds that it has something else
 * than he has sent is told that his change is missing.
 */
export function takenOnce<Found>(what: string, isSent: (found: Found) => boolean, shown: () => void): Closing<Found> {
  return {
    isSent,
    async overtaken() {
      await askUser({ title: '提示', content: `${what}已提交，之后的修改没有保存。`, showCancel: false, confirmText: '知道了', maskClick: false })
      shown()
      return true
    },
  }
}
