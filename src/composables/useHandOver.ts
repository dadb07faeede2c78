import { onShow } from '@dcloudio/uni-app'
import { cloneDeep } from 'es-toolkit'
import { onBeforeUnmount } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { usePageResult } from './usePageResult'

/** A page that answers another, such as a full filter or an editor: what goes `In`, and what comes back `Out`. */
export interface HandOver<In, Out = In> {
  page: string
  /** Where the opened page finds what it is given. */
  key: string
  /** Carries the answer. */
  event: string
  /** Told by a filter page when it has been emptied, which counts even if the user then just goes back. */
  cleared?: string
  /** Never set: it only ties the two types to the names. */
  types?: { given: In, answer: Out }
}

/**
 * The opener's end. It listens only while the other page is open: other pages use the same events.
 *
 *     const openFilter = useHandOver(FILTER, chosen => search(chosen))
 *     openFilter(filter.value)
 */
export function useHandOver<In, Out>(handOver: HandOver<In, Out>, take: (answer: Out) => void, onCleared?: () => void) {
  const { page, key, event, cleared } = handOver
  const { expect, forget } = usePageResult()
  let isGiven = false

  onShow(() => {
    forget(event)
    if (cleared)
      forget(cleared)
  })
  onBeforeUnmount(() => isGiven && storage.remove(key))

  /** `query` follows the "?" of the address. */
  return (given: In, query?: string) => {
    storage.set(key, given)
    isGiven = true
    expect(event, take)
    if (cleared && onCleared)
      expect(cleared, onCleared)
    return navigateTo(query ? `${page}?${query}` : page)
  }
}

/** The opened page's end. It closes by its own means: `pub-filter-multiple` does, an editor takes its way out. */
export function useHandedOver<In, Out>({ key, event, cleared }: HandOver<In, Out>) {
  return {
    /** A copy of its own; nothing when the page was opened by its address. */
    get given() {
      return storage.get<In>(key)
    },
    answer: (answer: Out) => uni.$emit(event, cloneDeep(answer)),
    tellCleared: () => cleared && uni.$emit(cleared),
  }
}
