import { computed, ref } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'

/** Steps under a loading mask, which stays until the last of them has ended, however it ends. */
export function useMask() {
  const running = ref(0)

  /** Hands a failure on, to `useWrite` say. */
  async function withMask<Result>(step: () => Promise<Result>, title?: string): Promise<Result> {
    running.value++
    loading(title)
    try {
      return await step()
    }
    finally {
      if (!--running.value)
        hideLoading()
    }
  }

  /** Nothing when a request has failed, which the request layer has shown. An error in the code is handed on. */
  async function attempt<Result>(step: () => Promise<Result>, title?: string): Promise<Result | undefined> {
    try {
      return await withMask(step, title)
    }
    catch (failure) {
      if (failure instanceof Error)
        throw failure
      console.warn('refused', failure)
    }
  }

  /** An attempt whose answer doesn't matter, and may be empty. */
  async function succeeds(step: () => Promise<unknown>, title?: string): Promise<boolean> {
    return await attempt(() => step().then(() => true), title) ?? false
  }

  return { isBusy: computed(() => running.value > 0), withMask, attempt, succeeds }
}
