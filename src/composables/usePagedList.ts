import type { Ref } from 'vue'
import type { Page } from '@/common/utils/request'
import { computed, ref } from 'vue'

export interface PageNumber {
  current: number
  size: number
  total: number
}

export type ListState = 'more' | 'loading' | 'noMore'

interface PagedList<T> {
  /** Asks for one page; the request layer has shown a failure by the time the promise rejects. */
  load: (page: PageNumber) => Promise<Page<T> | null | undefined>
  size?: number
}

/**
 * A list that grows page by page. An answer to an older question is dropped, a failed page can be
 * asked for again, and loading always ends.
 */
export function usePagedList<T>({ load, size = 20 }: PagedList<T>) {
  const rows = ref([]) as Ref<T[]>
  const total = ref(0)
  const pages = ref(0)
  const current = ref(0)
  const loading = ref(false)
  /** True from the first answer or failure on: until then the page shows placeholders. */
  const loaded = ref(false)
  /** The last question got no answer: an empty list then says nothing about the records. */
  const failed = ref(false)
  let question = 0

  const state = computed<ListState>(() =>
    loading.value ? 'loading' : current.value < pages.value ? 'more' : 'noMore')

  async function ask(wanted: PageNumber, take: (records: T[]) => void): Promise<boolean> {
    const asked = ++question
    loading.value = true
    try {
      const page = await load(wanted)
      if (asked !== question)
        return false
      const answer = page ?? { records: [], total: 0, pages: 0 }
      total.value = answer.total ?? 0
      pages.value = total.value ? Math.ceil(total.value / size) : answer.pages ?? 0
      take(answer.records ?? [])
      failed.value = false
      return true
    }
    catch (failure) {
      // Shown by the request layer; the page number stays where it was.
      console.warn('list', failure)
      failed.value ||= asked === question
      return false
    }
    finally {
      if (asked === question) {
        loading.value = false
        loaded.value = true
      }
    }
  }

  /** From the first page on, with the rows shown until the new ones are here. */
  function reload() {
    return ask({ current: 1, size, total: 0 }, (records) => {
      rows.value = records
      current.value = 1
    })
  }

  async function next() {
    if (loading.value || current.value >= pages.value)
      return false
    const wanted = current.value + 1
    return ask({ current: wanted, size, total: total.value }, (records) => {
      rows.value.push(...records)
      current.value = wanted
    })
  }

  /** Fetches all that is loaded once more and swaps it at once, so that the list keeps its place. */
  function refresh() {
    const depth = Math.max(current.value, 1)
    return ask({ current: 1, size: size * depth, total: 0 }, (records) => {
      rows.value = records
      current.value = depth
    })
  }

  function clear() {
    question++
    loading.value = failed.value = false
    rows.value = []
    total.value = pages.value = current.value = 0
  }

  return { rows, total, state, loading, loaded, failed, reload, next, refresh, clear }
}
