import { cloneDeep } from 'es-toolkit'
import { onBeforeUnmount, toRaw } from 'vue'
import { useStepBack } from '@/composables/useStepBack'
import { useDraft } from '../core/useDraft'

/**
 * The new bill on the first page of an import. Whoever backs out of that page has it as it was
 * before; a bill that has been sent meanwhile stays, and so does one whose pages close for another reason.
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
