import type { Bill } from '@/api/bill'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { useWayOut } from '@/composables/useWayOut'
import { openDraft } from '@/store/drafts'

/** The bill in progress, for one of the pages that make it. If there is none, the page tells the user and closes. */
export function useDraft<B extends Bill>(key: string) {
  const draft = openDraft<B>(key)
  if (!draft)
    useWayOut().giveUp('页面参数错误，未获取到单据信息')

  onHide(() => draft?.flush())
  onUnload(() => draft?.flush())

  return draft
}
