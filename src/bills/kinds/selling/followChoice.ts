import type { Customer } from '@/api/customer'
import type { HandedOn } from '@/composables/selector/useSelector'
import { storage } from '@/common/utils/storage'
import { SALE_KEYS } from './constants'

/** The default warehouse of the chosen customer becomes that of the bill, unless one is chosen already. */
export const followChoice: HandedOn = ([chosen], _, { defaultQueryParam }) => {
  const { defaultWarehouseId, defaultWarehouseName } = chosen as Partial<Customer> ?? {}
  const isKnown = storage.get<unknown[]>(SALE_KEYS.SALE_WAREHOUSE_DATA)?.length
  if (defaultQueryParam?.qwh === 1 && defaultWarehouseId && !isKnown)
    storage.set(SALE_KEYS.SALE_WAREHOUSE_DATA, [{ id: defaultWarehouseId, name: defaultWarehouseName }])
}
