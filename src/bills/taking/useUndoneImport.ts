import { cloneDeep } from 'es-toolkit'
import { onBeforeUnmount, toRaw } from 'vue'
import { useDraft } from '../core/useDraft'

/**
 * The new bill on the first page of an import. Whoever backs out of that page has it as it was
 * before; a bill that has been saved meanwhile stays gone.
 */
export function useUndoneImport(key: string) {
  const draft = useDraft(key)
  if (!draft)
    return undefined
  const original = cloneDeep(toRaw(draft.bill))
  onBeforeUnmount(() => draft.replace(original))
  return { draft, original }
}
