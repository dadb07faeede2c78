import { computed, getCurrentScope, onScopeDispose, ref } from 'vue'
import { hideLoading, loading } from '@/common/utils/index'
import { cancellable } from '@/common/utils/request'
import { ownPage } from './ownPage'
import { isSending } from './sending'

/** Steps under a loading mask, which stays until the last of them has ended, however it ends. */
export function useMask() {
  const running = ref(0)
  /** Called when the page is closed, to cancel its requests: the next page would lie under the mask until the network gives up. */
  const readings = new Set<() => void>()
  let isGone = false
  if (getCurrentScope()) {
    const page = ownPage()
    onScopeDispose(() => {
      readings.forEach(cancel => cancel())
      // Steps that can't be cancelled, such as finding the position, go on without the mask. A write keeps it, even if a browser has left the page.
      isGone = !isSending(page)
      if (isGone && running.value)
        hideLoading()
    })
  }

  /** Hands a failure on, to `useWrite` say. */
  async function withMask<Result>(step: () => Promise<Result>, title?: string): Promise<Result> {
    running.value++
    if (!isGone)
      loading(title)
    try {
      return await step()
    }
    finally {
      if (!--running.value && !isGone)
        hideLoading()
    }
  }

  /**
   * For steps that only read. Resolves with nothing when a request has failed, which the request layer has shown, or
   * when the page has been closed. An error in the code is handed on.
   */
  async function attempt<Result>(step: () => Promise<Result>, title?: string): Promise<Result | undefined> {
    let cancel = () => {}
    try {
      return await withMask(() => {
        const reading = cancellable(step)
        readings.add(cancel = reading.cancel)
        return reading.result
      }, title)
    }
    catch (failure) {
      if (failure instanceof Error)
        throw failure
      console.warn('refused', failure)
    }
    finally {
      readings.delete(cancel)
    }
  }

  /** An attempt whose answer doesn't matter, and may be empty. */
  async function succeeds(step: () => Promise<unknown>, title?: string): Promise<boolean> {
    return await attempt(() => step().then(() => true), title) ?? false
  }

  return { isBusy: computed(() => running.value > 0), withMask, attempt, succeeds }
}
