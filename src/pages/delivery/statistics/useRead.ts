import type { Address } from '@/composables/useListPage'
import { proxyRefs, shallowRef } from 'vue'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'

/** A page that shows one answer about the delivery that its address names. */
export function useRead<Answer>(read: (id: string, address: Address) => Promise<Answer | null>) {
  const address = shallowRef<Address>({})
  const answer = shallowRef<Answer>()
  const { isBusy, attempt } = useMask()

  onLoad(async (query) => {
    address.value = query
    if (query.id)
      answer.value = await attempt(() => read(query.id, query)) ?? undefined
  })

  return proxyRefs({ address, answer, isBusy, back: useWayOut().back })
}
