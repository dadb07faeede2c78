import { onBeforeUnmount } from 'vue'

type Listener = Parameters<typeof uni.$on>[1]

/**
 * Results of pages that this page opens, handed back by a named event. Only the page's own
 * listeners are ever removed: other pages may wait for the same event.
 */
export function usePageResult() {
  const waiting = new Map<string, Listener>()

  function forget(event: string) {
    const listener = waiting.get(event)
    if (listener)
      uni.$off(event, listener)
    waiting.delete(event)
  }

  /** Takes the next result of that name, once; a new call replaces the one before. */
  function expect<T = void>(event: string, take: (result: T) => void) {
    forget(event)
    const listener = (result: T) => {
      forget(event)
      take(result)
    }
    waiting.set(event, listener)
    uni.$on(event, listener)
  }

  onBeforeUnmount(() => [...waiting.keys()].forEach(forget))

  return { expect, forget }
}
