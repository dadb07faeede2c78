import type { BillKind } from '../core/types'
import { computed, proxyRefs, ref } from 'vue'
import { useLeavePage } from '@/composables/useLeavePage'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { useUserStore } from '@/store/user'
import { useOpenedLine } from './useOpenedLine'

/** A goods line of a saved bill, to be read. */
export function useLineView(kind: BillKind) {
  const leavePage = useLeavePage()
  const { leave } = useWayOut()
  const user = useUserStore()
  const { goods, take, openHistory, ...opened } = useOpenedLine(kind)

  /** What may still be shipped of what the bill was made from. */
  const left = ref('')

  onLoad(async (query) => {
    if (!take())
      return
    try {
      left.value = await kind.editing.left(goods.value!, query?.dataSourceId ?? '')
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('shippable quantity', failure)
    }
  })

  return proxyRefs({
    kind,
    goods,
    left,
    seesCosts: computed(() => Boolean(user.user.hasCostPricePerm)),
    ...opened,
    openHistory: () => openHistory(),
    leave: () => leave(leavePage),
  })
}

export type LineView = ReturnType<typeof useLineView>
