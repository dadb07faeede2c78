import type { Whole } from './useWrite'
import { fingerprint } from '@/common/utils/fingerprint'
import { askUser } from '@/common/utils/plugin'

/**
 * For what the server takes only once: whoever has changed it after a lost answer is told that it was
 * sent as it was before.
 */
export function sentOnce<Found>(what: string, content: unknown, shown: (found: Found) => unknown): Whole<Found> {
  return {
    content: fingerprint(content),
    leadsTo: () => true,
    async overtaken(found) {
      await askUser({ title: '提示', content: `${what}已提交，之后的修改没有保存。`, showCancel: false, confirmText: '知道了', maskClick: false })
      shown(found)
      return true
    },
  }
}
