import type { Ref } from 'vue'
import type { AdvancedQueryScheme } from '@/api/advancedQuery'
import { cloneDeep } from 'es-toolkit'
import { ref } from 'vue'
import { seniorCreate, seniorSearch, seniorSearchDetail, seniorSearchSave } from '@/api/advancedQuery'
import { storage } from '@/common/utils/storage'
import { useMask } from '@/composables/useMask'
import { EventKey } from './constants'

/** Settings that are kept on the server. The code is also the storage key of the one that was read last. */
export interface Scheme<Setting> {
  code: string
  name: string
  defaults: Setting
}

export async function readScheme<Setting>({ code, defaults }: Scheme<Setting>): Promise<Setting> {
  const [first] = await seniorSearch(code) ?? []
  if (!first)
    return defaults
  const scheme = await seniorSearchDetail<Setting>(first.setupDetailId)
  storage.set(code, scheme)
  return { ...defaults, ...scheme?.advancedQueryConfigDetail }
}

/** For a settings page. */
export function useSchemeForm<Setting>({ code, name, defaults }: Scheme<Setting>) {
  const stored = storage.get<AdvancedQueryScheme<Setting>>(code)
  const form = ref({ ...cloneDeep(defaults), ...stored?.advancedQueryConfigDetail }) as Ref<Setting>
  let setupDetailId = stored?.setupDetailId
  const { attempt } = useMask()

  async function send() {
    setupDetailId ||= await seniorCreate()
    const scheme = { setupDetailId, advancedQueryCode: code, advancedQueryName: name, advancedQueryConfigDetail: cloneDeep(form.value) }
    await seniorSearchSave(scheme)
    storage.set(code, scheme)
    uni.$emit(EventKey.REFRESH_LIST, code)
    return true
  }

  /** One after the other: two at once would each create a scheme. */
  let saving: Promise<unknown> = Promise.resolve()

  function save(): Promise<boolean | undefined> {
    const saved = saving.then(() => attempt(send))
    saving = saved
    return saved
  }

  return { form, save, reset: () => form.value = cloneDeep(defaults) }
}
