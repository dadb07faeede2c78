import type { Bill } from '@/api/bill'
import { onHide, onUnload } from '@dcloudio/uni-app'
import { showModal } from '@/common/utils/plugin'
import { useLeavePage } from '@/composables/useLeavePage'
import { openDraft } from '@/store/drafts'

/** The bill in progress on one of the pages of its chain. Without one the page says so and closes. */
export function useDraft<B extends Bill>(key: string) {
  const draft = openDraft<B>(key)
  const leave = useLeavePage()

  if (!draft) {
    showModal({
      title: '提示',
      content: '页面参数错误，未获取到单据信息',
      showCancel: false,
      maskClick: false,
      success: () => leave(),
    })
  }
  onHide(() => draft?.flush())
  onUnload(() => draft?.flush())

  return draft
}
