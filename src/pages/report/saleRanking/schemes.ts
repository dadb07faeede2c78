import type { Ref } from 'vue'
import type { Scheme } from './constants'
import type { AdvancedQueryScheme } from '@/api/advancedQuery'
import type { useWrite } from '@/composables/useWrite'
import { cloneDeep, mapValues } from 'es-toolkit'
import { ref } from 'vue'
import { seniorCreate, seniorSearch, seniorSearchDetail, seniorSearchSave } from '@/api/advancedQuery'
import { announce } from '@/common/utils/news'
import { storage } from '@/common/utils/storage'
import { EventKey } from './constants'

/** The server leaves out a list that the user has emptied: it stays empty, and doesn't fall back to the default. */
function settingOf<Setting extends object>(defaults: Setting, scheme?: AdvancedQueryScheme<Setting> | null): Setting {
  const saved = scheme?.advancedQueryConfigDetail
  return saved ? { ...mapValues(defaults, value => Array.isArray(value) ? [] : value) as Setting, ...saved } : cloneDeep(defaults)
}

export async function readScheme<Setting extends object>({ code, defaults }: Scheme<Setting>): Promise<Setting> {
  const [first] = await seniorSearch(code) ?? []
  if (!first)
    return defaults
  const scheme = await seniorSearchDetail<Setting>(first.setupDetailId)
  storage.set(code, scheme)
  return settingOf(defaults, scheme)
}

type Write = ReturnType<typeof useWrite>['write']

interface Outcomes {
  done: () => void
  failed?: () => void
}

/** For a settings page. */
export function useSchemeForm<Setting extends object>({ code, name, defaults }: Scheme<Setting>) {
  const stored = storage.get<AdvancedQueryScheme<Setting>>(code)
  const form = ref(settingOf(defaults, stored)) as Ref<Setting>
  let setupDetailId = stored?.setupDetailId ?? ''

  function send(write: Write, { done, failed }: Outcomes) {
    const setting = cloneDeep(form.value)
    const scheme = () => ({ setupDetailId, advancedQueryCode: code, advancedQueryName: name, advancedQueryConfigDetail: setting })
    return write({
      async send() {
        setupDetailId ||= await seniorCreate()
        return seniorSearchSave(scheme())
      },
      repeats: true,
      done() {
        storage.set(code, scheme())
        announce(EventKey.REFRESH_LIST, code)
        done()
      },
      failed,
    })
  }

  /** Saves run one after the other: `write` would ignore a switch that is flipped while another save is on its way. */
  let saving = Promise.resolve()
  const save = (write: Write, outcomes: Outcomes) => saving = saving.then(() => send(write, outcomes))

  return { form, save, reset: () => form.value = cloneDeep(defaults) }
}
