import type { PlainNews } from '@/common/utils/news'
import { onShow } from '@dcloudio/uni-app'
import { pick } from 'es-toolkit'
import { computed, shallowRef } from 'vue'
import { getPersonalDetail, savePersonalData } from '@/api/common'
import { readJson } from '@/common/utils/json'
import { ifKnown } from '@/common/utils/request'
import { toast } from '@/common/utils/toast'
import { useLatest } from '@/composables/useLatest'
import { useNews } from '@/composables/useNews'
import { useUnsaved } from '@/composables/useUnsaved'
import { mergeConfig } from './mergeConfig'

const SETUP_KIND = 50

/** Blocks or columns that a user orders and switches for himself. */
export interface Layout<Entry> {
  code: string
  defaults: Entry[]
  /** The two fields of an entry that are saved. */
  key: keyof Entry
  flag: keyof Entry
  /** Told when it has been saved. */
  event: PlainNews
}

/** Until the user's own setup has come, and when none comes, the entries are the defaults. */
function usePersonalSetup<Entry extends object>(layout: () => Layout<Entry>) {
  const saved = shallowRef<{ code: string, list: Partial<Entry>[] }>()
  const { ask, loading, loaded, failed, emptyCode } = useLatest()

  const entries = computed(() => {
    const { code, defaults, key } = layout()
    return mergeConfig(defaults, saved.value?.code === code ? saved.value.list : [], { key, filterRemoteDiff: true })
  })

  function load() {
    const { code } = layout()
    return ask(() => ifKnown(() => getPersonalDetail({ code, setupKind: SETUP_KIND })), (setup) => {
      const list = readJson(setup?.configDetail)
      saved.value = { code, list: Array.isArray(list) ? list.filter(Boolean) : [] }
    })
  }

  return { entries, loading, loaded, failed, emptyCode, isRead: computed(() => saved.value?.code === layout().code), load }
}

/** For a settings page: the entries in the order that the user gives them. */
export function useLayoutForm<Entry extends object>(layout: () => Layout<Entry>, arranged = (entries: Entry[]) => entries) {
  const { entries, loaded, failed, load } = usePersonalSetup(layout)
  const list = shallowRef<Entry[]>([])
  const { settle, write } = useUnsaved(configDetail)

  function configDetail() {
    const { key, flag } = layout()
    return JSON.stringify(list.value.map(entry => pick(entry, [key, flag])))
  }

  async function read() {
    if (!await load())
      return
    list.value = arranged(entries.value)
    settle()
  }

  function save() {
    const { code, event } = layout()
    const setup = { code, setupKind: SETUP_KIND, configDetail: configDetail() }
    return write({
      send: () => savePersonalData(setup),
      repeats: true,
      done() {
        settle()
        toast('操作成功')
      },
      tells: [event],
      title: '保存中...',
    })
  }

  return { list, loaded, failed, read, save }
}

/** For the page that shows the layout: reads it again on coming back from a settings page that has saved. */
export function useSavedLayout<Entry extends object>(layout: () => Layout<Entry>) {
  const setup = usePersonalSetup(layout)
  const { event } = layout()
  let isOutdated = false
  const note = () => isOutdated = true

  useNews(event, note)
  onShow(() => {
    if (isOutdated)
      setup.load()
    isOutdated = false
  })
  return setup
}
