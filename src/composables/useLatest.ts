import { computed, getCurrentScope, onScopeDispose, ref } from 'vue'
import { cancellable } from '@/common/utils/request'
import { EMPTY } from './emptyCodes'

/**
 * For requests of which only the latest counts: each one cancels the one before, and closing the page
 * cancels the last. Any other request goes on.
 *
 *     const { ask, loading } = useLatest()
 *     ask(() => getStock(goodsId), found => stock.value = found)
 */
export function useLatest() {
  const loading = ref(false)
  /** True from the first answer or failure on: until then the page shows placeholders. */
  const loaded = ref(false)
  /** The last question got no answer: an empty page then says nothing about the records. */
  const failed = ref(false)
  let running: { cancel: () => void } | undefined

  function drop() {
    const outdated = running
    running = undefined
    outdated?.cancel()
  }

  /** Tells whether the answer has come and was taken. The request layer has shown a failure. */
  async function ask<Answer>(send: () => Promise<Answer>, take: (answer: Answer) => void): Promise<boolean> {
    drop()
    loading.value = true
    const question = running = cancellable(async () => send())
    try {
      const answer = await question.result
      if (question !== running)
        return false
      take(answer)
      failed.value = false
      return true
    }
    catch (failure) {
      if (question === running) {
        console.warn('no answer', failure)
        failed.value = true
      }
      return false
    }
    finally {
      if (question === running) {
        running = undefined
        loading.value = false
        loaded.value = true
      }
    }
  }

  function cancel() {
    drop()
    loading.value = failed.value = false
  }

  if (getCurrentScope())
    onScopeDispose(drop)

  /** For `pub-page`, when there is nothing to show: without an answer, that doesn't mean that there are no records. */
  const emptyCode = computed<number>(() => loaded.value && !failed.value ? EMPTY.noRecords : EMPTY.failed)

  return { ask, cancel, loading, loaded, failed, emptyCode }
}
