import type { Choosable } from './params'
import { storage } from '@/common/utils/storage'
import { openDraft } from '@/store/drafts'

/** Sale bills read their warehouse here. */
const SALE_WAREHOUSE = '_sale_warehouse_data_'

/** Goods and prices were chosen for the party that the bill in progress had before. */
export function emptyLines(billKey = ''): void {
  const draft = billKey && openDraft(billKey)
  if (!draft)
    return
  draft.bill.billDetail = []
  draft.write()
}

interface WithWarehouse extends Choosable {
  defaultWarehouseId?: string
  defaultWarehouseName?: string
}

/** Goods leave from the customer's own warehouse, unless the bill names another. */
export function presetWarehouse([customer]: WithWarehouse[]): void {
  const isKnown = storage.get<unknown[]>(SALE_WAREHOUSE)?.length
  if (customer?.defaultWarehouseId && !isKnown)
    storage.set(SALE_WAREHOUSE, [{ id: customer.defaultWarehouseId, name: customer.defaultWarehouseName }])
}
