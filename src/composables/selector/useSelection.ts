import type { Choosable, SelectorPage, SelectorParams } from './params'
import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from './params'

/**
 * Lets the user choose on a selector page, and takes over what he has chosen when this page shows
 * again; nothing when he left without choosing.
 *
 *     const chooseGoods = useSelection<Goods>('good', 'goodList', chosen => filter.goods = chosen)
 *     chooseGoods({ list: filter.goods, multiple: true })
 */
export function useSelection<Row extends Choosable = Choosable>(
  page: SelectorPage,
  storageKey: string,
  take: (chosen: Row[]) => void,
) {
  // The page keeps the hooks of a component that has gone.
  let isGone = false
  onBeforeUnmount(() => isGone = true)

  onShow(() => {
    const chosen = !isGone && storage.get<Row[]>(storageKey)
    if (!chosen)
      return
    storage.remove(storageKey)
    take(chosen)
  })

  return (params: Omit<SelectorParams, 'storageKey'> = {}) => {
    // A choice that nobody took would pass for this one.
    storage.remove(storageKey)
    return navigateTo(selectorUrl(page, { ...params, storageKey }))
  }
}
