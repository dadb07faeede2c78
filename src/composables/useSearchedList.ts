import type { PageNumber } from './usePagedList'
import type { Page } from '@/common/utils/request'
import { isEqual } from 'es-toolkit'
import { computed, ref, shallowRef } from 'vue'
import { usePagedList } from './usePagedList'

/** To look for a row, so many more are read than the list has: others may have added records since. */
const LEEWAY = 50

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
  const question = shallowRef<Question>()
  /** The question that the rows answer. */
  const answered = shallowRef<Question>()
  /** The last page of this question, for the sums that came with it. */
  const answer = shallowRef<Answer>()
  const isFirstPage = ref(true)

  const list = usePagedList<Row>({
    size,
    async load(page) {
      isFirstPage.value = page.current === 1
      if (isFirstPage.value)
        question.value = ask()
      const asked = question.value!
      const found = await load(asked, page)
      if (asked === question.value)
        answer.value = found
      return found
    },
  })

  /** The rows are what was asked for, and not what stood there before. */
  const isAnswered = computed(() => Boolean(answered.value) && isEqual(question.value, answered.value))

  function forget() {
    answered.value = answer.value = undefined
    list.forget()
  }

  /** Rows outlive a failure only where they answer what was asked. */
  async function renew(renewed: () => Promise<boolean>): Promise<boolean> {
    const hasAnswer = await renewed()
    if (hasAnswer)
      answered.value = question.value
    else if (list.failed.value && !list.loading.value && !isAnswered.value)
      forget()
    return hasAnswer
  }

  const reload = () => renew(list.reload)

  return {
    ...list,
    reload,
    refresh: () => renew(list.refresh),
    clear() {
      list.clear()
      forget()
    },
    answer,
    isAnswered,
    /** Whether the server has answered: only then are figures of the whole list known, such as its total. */
    isKnown: computed(() => Boolean(answer.value)),
    /** The list couldn't be loaded or refreshed. A further page that fails doesn't count: the others stay as they are. */
    hasFailed: computed(() => list.failed.value && isFirstPage.value),
    /** The list is being loaded anew, or hasn't been loaded yet. Further pages don't count. */
    isSearching: computed(() => !list.loaded.value || (list.loading.value && isFirstPage.value)),
    /**
     * For a write that takes a row off this list. Gives a function that tells, if the answer is lost, whether the row
     * has gone from the server's list too. It asks the question that these rows answer, whatever the user searches for later.
     */
    departureOf(isMeant: (row: Row) => boolean) {
      const asked = answered.value ?? question.value!
      const size = list.rows.value.length + LEEWAY
      return async () => !(await load(asked, { current: 1, size, total: 0 })).records?.some(isMeant)
    },
    /** Resolves with whether an answer has come, and no newer search has begun meanwhile. */
    async search() {
      const hasAnswer = await reload()
      if (hasAnswer)
        uni.pageScrollTo({ scrollTop: 0, duration: 0 })
      return hasAnswer
    },
  }
}
