import type { Value } from './section'
import type { TenantSetupInfo } from '@/common/types'
import { computed, reactive, ref } from 'vue'
import { getTenantSetupInfo, saveTenantSetupInfo } from '@/api/login'
import { isAsSent } from '@/common/utils/content'
import { escapeHtml } from '@/common/utils/html'
import { showModal } from '@/common/utils/plugin'
import { quietly } from '@/common/utils/request'
import { useLatest } from '@/composables/useLatest'
import { useUnsaved } from '@/composables/useUnsaved'
import { storedAs } from '@/composables/write'
import { useUserStore } from '@/store/user'
import { changesWith, DEFAULTS } from './sections'

/** With this, the tenant's manager agrees that the data of the ledger is deleted. */
export interface LedgerConsent {
  mobile: string
  smsCode: string
  identificationCode: string
}

interface Saving {
  consent?: LedgerConsent
  saved: () => void
  failed: () => void
}

interface SetupOptions {
  /** Brings the values of a loaded setup into the form in which the fields show them. */
  prepare?: (info: TenantSetupInfo) => TenantSetupInfo
  /** What the page itself finds wrong; empty when the setup may be sent. */
  objection?: (info: TenantSetupInfo) => string
  /** Loads the setup again after a save, to show what the back end has made of it. */
  reloads?: boolean
}

function refuse(reasons: string[]): void {
  showModal({
    title: '保存失败',
    content: reasons.map(reason => `<p>${escapeHtml(reason)}</p>`).join(''),
    showCancel: false,
  })
}

/** The business setup of the tenant: one record that all sections edit, and that is saved whole. */
export function useSetup({ prepare = info => info, objection = () => '', reloads = false }: SetupOptions) {
  const values = reactive<TenantSetupInfo>({ ...DEFAULTS })
  const { back, settle, write } = useUnsaved(() => values)
  const { ask, cancel, loading } = useLatest()
  /** Without the stored record, a save would overwrite it with defaults. */
  const isLoaded = ref(false)
  const hadLedger = ref(false)

  const losesLedger = computed(() => hadLedger.value && !values.enableLedger)

  function load() {
    return ask(getTenantSetupInfo, (info) => {
      Object.assign(values, prepare(info ?? {}))
      hadLedger.value = values.enableLedger === true
      isLoaded.value = true
      settle()
    })
  }

  function change(key: string, value: Value) {
    // If the setup is still being loaded, the server's answer would undo the change.
    cancel()
    Object.assign(values, changesWith(key, value))
  }

  /** Whether the setup may be sent; the user reads why not. */
  function check(): boolean {
    const wrong = objection(values)
    if (wrong)
      refuse([wrong])
    return !wrong
  }

  function finish() {
    settle()
    hadLedger.value = values.enableLedger === true
    // The other pages read the new rules from the store, which is updated in the background.
    useUserStore().getSysSetup().catch(failure => console.warn('system setup', failure))
    if (reloads)
      load()
  }

  /** A save without an answer may have switched the ledger on. Then the manager has to consent before it is switched off again. */
  function readLedger() {
    quietly(getTenantSetupInfo)
      .then(info => hadLedger.value = info?.enableLedger === true)
      .catch(failure => console.warn('ledger', failure))
  }

  function save({ consent, saved, failed }: Saving) {
    const sent: TenantSetupInfo = { ...values, allocationTaskCount: values.allocationTaskCount ?? 0 }
    return write<{ title: string }[], TenantSetupInfo>({
      send: async () => await saveTenantSetupInfo({ ...sent, ...consent }) ?? [],
      landed: storedAs(() => getTenantSetupInfo().then(prepare), stored => isAsSent(stored, sent)),
      // The code in a consent is valid only once.
      repeats: !consent,
      done(answer) {
        if (Array.isArray(answer) && answer.length) {
          failed()
          return refuse(answer.map(({ title }) => title))
        }
        finish()
        saved()
      },
      failed() {
        readLedger()
        failed()
      },
    })
  }

  return { values, isLoading: loading, isLoaded, losesLedger, load, change, check, save, back }
}
