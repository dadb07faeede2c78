import type { PageNumber } from './usePagedList'
import type { Page } from '@/common/utils/request'
import { computed, ref, shallowRef } from 'vue'
import { usePagedList } from './usePagedList'

interface SearchedList<Row, Question, Answer> {
  /** What is asked for now: all that the user has typed and chosen. */
  ask: () => Question
  load: (question: Question, page: PageNumber) => Promise<Answer & Page<Row>>
  size?: number
}

/**
 * A list that the user searches and filters. Further pages answer the question of the first one,
 * whatever has been typed or chosen since.
 */
export function useSearchedList<Row, Question extends object, Answer extends Page<Row> = Page<Row>>(
  { ask, load, size }: SearchedList<Row, Question, Answer>,
) {
  let question: Question
  /** The last page of this question, for the sums that came with it. */
  const answer = shallowRef<Answer>()
  const isFirstPage = ref(true)

  const list = usePagedList<Row>({
    size,
    async load(page) {
      isFirstPage.value = page.current === 1
      if (isFirstPage.value)
        question = ask()
      const asked = question
      const found = await load(asked, page)
      if (asked === question)
        answer.value = found
      return found
    },
  })

  return {
    ...list,
    answer,
    /** Other rows are on their way. Those that stand come back when the search fails. */
    isSearching: computed(() => !list.loaded.value || (list.loading.value && isFirstPage.value)),
    /** Tells whether an answer has come, and none is asked for that is newer. */
    async search() {
      const isAnswered = await list.reload()
      if (isAnswered)
        uni.pageScrollTo({ scrollTop: 0, duration: 0 })
      return isAnswered
    },
  }
}
