import { computed, getCurrentScope, onScopeDispose, ref } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { cancellable } from '@/common/utils/request'

/** Steps under a loading mask, which stays until the last of them has ended, however it ends. */
export function useMask() {
  const running = ref(0)
  const givingUp = new Set<() => void>()
  if (getCurrentScope())
    onScopeDispose(() => givingUp.forEach(giveUp => giveUp()))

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

  /** Whoever closes the page waits no longer: the next one would lie under the mask until the network gives up. */
  function untilClosed<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
    const { result, cancel } = cancellable(step)
    return new Promise((resolve, reject) => {
      const giveUp = () => resolve(void cancel())
      givingUp.add(giveUp)
      result.then(resolve, reject).finally(() => givingUp.delete(giveUp))
    })
  }

  /**
   * For what is asked and changes nothing. Nothing when a request has failed, which the request layer has shown, or
   * when the page has been closed. An error in the code is handed on.
   */
  async function attempt<Result>(step: () => Promise<Result>, title?: string): Promise<Result | undefined> {
    try {
      return await withMask(() => untilClosed(step), title)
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
