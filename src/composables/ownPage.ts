import type { ComponentInternalInstance } from 'vue'
import { getCurrentInstance } from 'vue'

type PageInstance = ReturnType<typeof getCurrentPages>[number]

/**
 * The page that the component being set up stands on. Another page may be on top by the time the
 * component is ready, as when two message pages open at once.
 */
export function ownPage(): PageInstance | undefined {
  let instance: ComponentInternalInstance | null = getCurrentInstance()
  while (instance) {
    const page = instance.proxy as unknown as PageInstance & { $mpType?: string }
    if (page?.$mpType === 'page')
      return page
    instance = instance.parent
  }
  return getCurrentPages().at(-1)
}

/** To ask later whether the page of the component being set up is the one in front. */
export function useIsInFront(): () => boolean {
  const page = ownPage()
  return () => page === getCurrentPages().at(-1)
}
