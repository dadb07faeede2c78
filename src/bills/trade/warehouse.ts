import type { LineRules } from '../lines/rules'
import type { Trade } from './types'
import type { Bill, Line } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import { refreshStockCostBatch } from './stock'

/** The line, moved to that warehouse. Goods that go out lose the batches chosen for them: the other warehouse has its own. */
export function inWarehouse(line: Line, warehouseId = line.warehouseId, { comesIn }: Pick<LineRules, 'comesIn'>): Line {
  const losesBatches = line.isEnableExpiration && line.warehouseId !== warehouseId && !comesIn(line)
  return { ...line, warehouseId, ...losesBatches && { manufactureDate: '', billManufactureDate: [] } }
}

/** Header and lines move together once stock, costs and batches over there are known, or not at all. */
export async function moveToWarehouse(bill: Bill, { id, name }: SelectorOption, trade: Trade): Promise<void> {
  const warehouseId = String(id)
  const billDetail = bill.billDetail.map(line => inWarehouse(line, warehouseId, trade.lines))
  await refreshStockCostBatch(billDetail, trade)
  Object.assign(bill, { warehouseId, warehouseName: name, billDetail })
}
