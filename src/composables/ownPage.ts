import type { ComponentInternalInstance } from 'vue'
import { getCurrentInstance } from 'vue'

type PageInstance = ReturnType<typeof getCurrentPages>[number]

/**
 * The page that the component being set up stands on. Another page may be on top by the time the
 * component is ready: of two messages at once, say.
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
