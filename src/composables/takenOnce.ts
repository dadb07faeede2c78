import type { Closing } from './write'
import { askUser } from '@/common/utils/plugin'

interface Once<Found> {
  what: string
  /** What the server has taken; nothing until it has. */
  read: () => Promise<Found | null | undefined>
  isSame: (found: Found) => boolean
  told: () => void
}

/**
 * For what the server takes only once, without later corrections: if it has something else than was sent,
 * the user is told that his change wasn't saved.
 */
export function takenOnce<Found>({ what, read, isSame, told }: Once<Found>): Closing<Found> {
  return {
    read,
    isClosed: () => true,
    isSame,
    async overtaken() {
      await askUser({ title: '提示', content: `${what}已提交，之后的修改没有保存。`, showCancel: false, confirmText: '知道了', maskClick: false })
      told()
      return true
    },
  }
}
