import type { Trade } from './types'
import type { Bill } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { refreshStockCostBatch } from './stock'

/** Header and lines move together once stock, costs and batches over there are known, or not at all. */
export async function moveToWarehouse(bill: Bill, { id, name }: SelectorOption, trade: Trade): Promise<void> {
  const warehouseId = String(id)
  const billDetail = bill.billDetail.map(line => ({ ...line, warehouseId }))
  await refreshStockCostBatch(billDetail, trade)
  Object.assign(bill, { warehouseId, warehouseName: name, billDetail })
}
