import type { OptionsState } from '../option-sheet/sheet'
import type { RecordFilter } from '@/api/lists'
import type { Page, PageQuery } from '@/common/utils/request'
import type { Choosable } from '@/composables/selector/params'
import { isEqual } from 'es-toolkit'
import { computed, shallowRef } from 'vue'
import { usePagedList } from '@/composables/usePagedList'

interface PickerRecords<Row, Filter> {
  load: (query: PageQuery<Filter>) => Promise<Page<Row> | null>
  /** The picker's filter without the search text; read anew at every search. */
  filter: () => Filter
  size: number
  optionOf: (row: Row) => Choosable
}

/** The records behind a picker: searched, read page by page, and remembered for as long as it lives. */
export function usePickerRecords<Row extends object, Filter extends RecordFilter>(
  { load, filter, size, optionOf }: PickerRecords<Row, Filter>,
) {
  const seen = new Map<string, Row>()

  const asked = shallowRef(filter())
  /** The question that the options on screen answer. */
  const answered = shallowRef<Filter>()

  const list = usePagedList<Row>({
    size,
    async load(page) {
      const answer = await load({ data: asked.value, page })
      answer?.records?.forEach(row => seen.set(optionOf(row).id, row))
      return answer
    },
  })

  const isAnswered = computed(() => asked.value === answered.value)
  const options = computed(() => list.rows.value.map(optionOf))

  const state = computed<OptionsState | undefined>(() => {
    if (list.loading.value)
      return isAnswered.value ? 'loading' : 'searching'
    if (list.failed.value)
      return 'failed'
    // A list that fits on one page doesn't say "没有更多了" at its end.
    return Number(list.total.value) > size ? list.state.value : undefined
  })

  function ask(keywords = '') {
    const question = { ...filter(), keywords }
    asked.value = answered.value && isEqual(question, answered.value) ? answered.value : question
  }

  async function answer() {
    const question = asked.value
    if (await list.reload())
      answered.value = question
  }

  async function search(keywords: string) {
    ask(keywords)
    // A request that is under way may be for another text, so a new one replaces it.
    if (!isAnswered.value || list.loading.value)
      await answer()
  }

  /** Loads the list anew. The old options stay meanwhile, unless the question has changed: then some may no longer be allowed. */
  function start() {
    ask()
    if (!isAnswered.value)
      list.clear()
    return answer()
  }

  /** Loads the next options, or after a failure the same ones once more. */
  async function more() {
    if (isAnswered.value)
      await list.next()
    else if (!list.loading.value)
      await answer()
  }

  /** The first record there is, whatever the list shows. */
  async function first(): Promise<Choosable[]> {
    const page = await load({ data: filter(), page: { current: 1, size, total: 0 } })
    return (page?.records ?? []).slice(0, 1).map(optionOf)
  }

  /** The chosen records with all their fields, in the order in which they were loaded. Those that were never loaded are missing. */
  function recordsOf(chosen: Choosable[]): Row[] {
    const ids = new Set(chosen.map(({ id }) => id))
    return [...seen].filter(([id]) => ids.has(id)).map(([, row]) => row)
  }

  return { options, state, search, start, more, reload: answer, first, recordsOf }
}
