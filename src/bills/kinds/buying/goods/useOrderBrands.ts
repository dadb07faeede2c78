import type { Bill } from '@/api/bill'
import type { Choosable } from '@/composables/selector/params'
import { shallowRef, watch } from 'vue'
import { getOrderDetail } from '@/api/purchase'
import { storage } from '@/common/utils/storage'
import { useLatest } from '@/composables/useLatest'
import { originOf } from '../origin'

/** The brands to which a special order limits its bills; none for other bills. The full filter finds them under `key`. */
export function useOrderBrands(key: string, bill: () => Bill | undefined) {
  const brands = shallowRef<Choosable[]>([])
  const { ask } = useLatest()
  storage.remove(key)

  watch(bill, (current) => {
    if (!current?.saleBookingId || !originOf(current).isSpecialOrder)
      return
    ask(() => getOrderDetail(current.saleBookingId!), (order) => {
      brands.value = (order?.billBrand ?? []).map(({ brandId, brandName }) => ({ id: brandId, name: brandName }))
      storage.set(key, brands.value)
    })
  }, { immediate: true })

  return brands
}
