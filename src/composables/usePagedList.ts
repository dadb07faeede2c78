import type { Ref } from 'vue'
import type { Page } from '@/common/utils/request'
import { computed, ref } from 'vue'
import { useLatest } from './useLatest'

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

/** For a request that answers all its rows at once. */
export function wholeList<T>(records: T[]): Page<T> {
  return { records, total: records.length, pages: 1 }
}

/**
 * A list that grows page by page. A new question cancels the one before, a failed page can be
 * asked for again, and loading always ends.
 */
export function usePagedList<T>({ load, size = 20 }: PagedList<T>) {
  const rows = ref([]) as Ref<T[]>
  /** Unknown until the server has told it. */
  const total = ref<number>()
  const pages = ref(0)
  const current = ref(0)
  const { loading, loaded, failed, emptyCode, ...latest } = useLatest()

  const state = computed<ListState>(() =>
    loading.value ? 'loading' : current.value < pages.value ? 'more' : 'noMore')

  function ask(wanted: PageNumber, take: (records: T[]) => void): Promise<boolean> {
    return latest.ask(() => load(wanted), (page) => {
      const records = page?.records ?? []
      total.value = page?.total ?? 0
      // Without a total, a full page may have another behind it.
      const found = page?.pages || (records.length === wanted.size ? wanted.current + 1 : 0)
      pages.value = Math.ceil(total.value ? total.value / size : found * (wanted.size / size || 1))
      take(records)
    })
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
    return ask({ current: wanted, size, total: total.value ?? 0 }, (records) => {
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

  function forget() {
    rows.value = []
    total.value = undefined
    pages.value = current.value = 0
  }

  function clear() {
    latest.cancel()
    forget()
  }

  return { rows, total, state, loading, loaded, failed, emptyCode, reload, next, refresh, forget, clear }
}
