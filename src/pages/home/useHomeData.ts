import { ref, shallowRef } from 'vue'
import { isLoggedIn, loginNumber } from '@/common/utils/auth'
import { getYearMonthDate } from '@/common/utils/timer'
import { useNews } from '@/composables/useNews'

interface HomeDataOptions {
  /** Leaves a running request alone instead of asking again. */
  oneAtATime?: boolean
}

/**
 * What a block of the home tab shows: asked for when the block appears, and again whenever the tab
 * is shown or pulled down. A failed request changes nothing.
 */
export function useHomeData<T>(ask: (before?: T) => Promise<T>, { oneAtATime = false }: HomeDataOptions = {}) {
  const data = shallowRef<T>()
  const loading = ref(false)
  let login = loginNumber()
  let day = getYearMonthDate()
  let question = 0

  async function load() {
    const current = loginNumber()
    const today = getYearMonthDate()
    if (current !== login || today !== day) {
      // Nothing of one user, tenant or day is shown as another one's.
      login = current
      day = today
      data.value = undefined
    }
    else if (oneAtATime && loading.value) {
      return
    }
    if (!isLoggedIn())
      return

    const asked = ++question
    loading.value = true
    try {
      const answer = await ask(data.value)
      if (asked === question && current === loginNumber())
        data.value = answer
    }
    catch (failure) {
      // The request layer has shown the failure.
      console.warn('home', failure)
    }
    finally {
      if (asked === question)
        loading.value = false
    }
  }

  load()
  useNews('homePageShow', load)

  return { data, loading, load }
}
