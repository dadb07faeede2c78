import { cloneDeep } from 'es-toolkit'
import { onBeforeUnmount, toRaw } from 'vue'
import { useStepBack } from '@/composables/useStepBack'
import { useDraft } from '../core/useDraft'

/**
 * The new bill on the first page of an import. If the user goes back from that page, the bill is again as it
 * was before. It stays as it is if it has been sent meanwhile, or if the page closes for another reason.
 */
export function useUndoneImport(key: string) {
  const draft = useDraft(key)
  if (!draft)
    return undefined
  const original = cloneDeep(toRaw(draft.bill))
  const isStepBack = useStepBack()
  onBeforeUnmount(async () => await isStepBack() && draft.revert(original))
  return { draft, original }
}
