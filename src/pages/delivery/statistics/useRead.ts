import type { Address } from '@/composables/useListPage'
import { proxyRefs, ref, shallowRef } from 'vue'
import { EMPTY } from '@/composables/emptyCodes'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'

/** A page that shows one answer about the delivery that its address names. */
export function useRead<Answer>(read: (id: string, address: Address) => Promise<Answer | null>) {
  const address = shallowRef<Address>({})
  const answer = shallowRef<Answer>()
  const emptyCode = ref<number>(EMPTY.noRecords)
  const { isBusy, attempt } = useMask()

  async function load() {
    const { id } = address.value
    const found = id && await attempt(async () => ({ answer: await read(id, address.value) }))
    emptyCode.value = found ? EMPTY.noRecords : EMPTY.failed
    answer.value = found ? found.answer ?? undefined : undefined
  }

  onLoad((query) => {
    address.value = query
    load()
  })

  return proxyRefs({ address, answer, isBusy, emptyCode, load, back: useWayOut().back })
}
