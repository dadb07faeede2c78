import type { Listener, NewsName } from '@/common/utils/news'
import { onBeforeUnmount } from 'vue'
import { hear } from '@/common/utils/news'

/** `listener` hears this news for as long as the component stands. */
export function useNews<Name extends NewsName>(name: Name, listener: Listener<Name>): void {
  onBeforeUnmount(hear(name, listener))
}
