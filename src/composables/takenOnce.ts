import type { Closing } from './useWrite'
import { contentOf } from '@/common/utils/content'
import { askUser } from '@/common/utils/plugin'

/**
 * For what the server takes only once, and doesn't give back: whoever has changed it after a lost answer
 * is told that it was sent, and that his change may be missing. Made with the page.
 */
export function sentOnce(what: string) {
  const tried = new Set<string>()

  return <Found>(content: unknown, shown: (found: Found) => unknown): Closing<Found> => {
    tried.add(contentOf(content))
    return {
      isSent: () => tried.size === 1,
      async overtaken(found) {
        await askUser({ title: '提示', content: `${what}已提交，之后的修改没有保存。`, showCancel: false, confirmText: '知道了', maskClick: false })
        shown(found)
        return true
      },
    }
  }
}
