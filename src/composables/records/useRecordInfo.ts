import type { ShallowRef } from 'vue'
import type { Address } from '../useListPage'
import type { Tab } from './fields'
import type { Trail } from '@/api/lists'
import type { PlainNews } from '@/common/utils/news'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { navigateTo } from '@/common/utils/navigation'
import { onLoad } from '@/platform/page-load'
import { useArrival } from '../useArrival'
import { useLatest } from '../useLatest'
import { useNews } from '../useNews'
import { useWayOut } from '../useWayOut'
import { present } from './present'

export interface RecordInfo<R> {
  title: string
  /** HTML. */
  help?: string
  load: (address: Address) => Promise<R | null | undefined>
  /** Loads whenever the user comes to the page, not only once. */
  loadsOnArrival?: boolean
  tabs: (record: R) => Tab[]
  /** Stands below the first tab. */
  trail?: (record: R) => Trail
  /** The page behind "修改"; nothing for whoever may only look. */
  editUrl?: (record: R, address: Address) => string | false | undefined
  /** News from the edit page, after which the record is loaded again. */
  refreshEvents?: PlainNews[]
}

/** A page that shows one record. */
export function useRecordInfo<R>(info: RecordInfo<R>) {
  const { back } = useWayOut()
  const { ask, failed } = useLatest()

  const record = shallowRef() as ShallowRef<R | undefined>
  const address = shallowRef<Address>({})

  /** After a failure the record that was loaded before stays. */
  const load = () => ask(() => info.load(address.value).then(present), found => record.value = found)

  onLoad((query) => {
    address.value = query
    if (!info.loadsOnArrival)
      load()
  })
  if (info.loadsOnArrival)
    useArrival(load)

  const tabs = computed(() => record.value ? info.tabs(record.value) : [])
  const chosen = ref(0)
  const editUrl = computed(() => record.value && info.editUrl?.(record.value, address.value))

  for (const event of info.refreshEvents ?? []) {
    useNews(event, load)
  }

  return proxyRefs({
    title: info.title,
    help: info.help,
    record,
    failed,
    tabs,
    /** A record may have lost a tab since it was chosen. */
    current: computed(() => Math.max(0, Math.min(chosen.value, tabs.value.length - 1))),
    showTab: (index: number) => chosen.value = index,
    trail: computed(() => record.value && info.trail?.(record.value)),
    mayEdit: computed(() => Boolean(editUrl.value)),
    edit: () => editUrl.value && navigateTo(editUrl.value),
    load,
    back,
  })
}

export type RecordInfoPage = Omit<ReturnType<typeof useRecordInfo>, 'record'>
