import type { Balance } from './types'
import { computed, proxyRefs, ref, shallowRef, watch } from 'vue'

/** What a party has paid in advance, as far as the bill can use it. Read as soon as the party is known. */
export function useBalance(balance: Balance, of: () => { billId: string, comegoId: string }) {
  const usable = shallowRef<number>()
  const isOffered = ref(!balance.offeredBy)
  const isAsking = ref(false)
  const isKnown = computed(() => Boolean(of().comegoId))

  async function load() {
    if (isAsking.value)
      return
    isAsking.value = true
    try {
      const answer = await balance.load(of())
      usable.value = answer ? Number(answer[balance.usable] ?? 0) : undefined
      isOffered.value ||= Boolean(balance.offeredBy && Number(answer?.[balance.offeredBy]))
    }
    catch (failure) {
      // "查询失败" stands in place of the figure, and a tap on it asks again.
      console.warn('balance', failure)
      usable.value = undefined
    }
    finally {
      isAsking.value = false
    }
  }

  watch(() => of().comegoId, id => id && load(), { immediate: true })

  return proxyRefs({
    usable,
    isOffered,
    isLoading: computed(() => isAsking.value || !isKnown.value),
    load,
  })
}

export type UsableBalance = ReturnType<typeof useBalance>
