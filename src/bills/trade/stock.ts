import type { Line } from '@/api/bill'
import { queryGoodsBatchException, queryGoodsCostPrice, queryGoodsStock } from '@/api/bill'
import { finishSaleLine } from '../kinds/selling/saleLine'
import { calcCost, figure } from '../lines/calculation'

/** Stock, costs and batches of a bill's lines as they are now. Nothing changes unless all is known. */
export async function refreshStockCostBatch(lines: Line[] = []): Promise<void> {
  if (!lines.length)
    return
  const asked = lines.map(({ id, goodsId, warehouseId, unitType }) => ({ id, goodsId, warehouseId, unitType }))
  const dated = lines.filter(line => line.isEnableExpiration).map(({ id, goodsId, warehouseId }) => ({ id, goodsId, warehouseId }))
  const [stocks, costs, batches] = await Promise.all([
    queryGoodsStock(asked),
    queryGoodsCostPrice(asked),
    dated.length ? queryGoodsBatchException(dated) : [],
  ])

  for (const line of lines) {
    const own = ({ id }: { id: string }) => id === line.id
    const stock = stocks?.find(own)
    if (stock) {
      const { bookStockQty, bookStockQtyAssist, availableStockQty, availableStockQtyAssist, physicalStockQty, physicalStockQtyAssist } = stock
      Object.assign(line, { bookStockQty, bookStockQtyAssist, availableStockQty, availableStockQtyAssist, physicalStockQty, physicalStockQtyAssist })
    }
    const cost = costs?.find(own)
    if (cost) {
      line.costPrice = cost.costPrice
      calcCost(line)
      finishSaleLine(line)
    }
    const batch = batches?.find(own)
    if (batch)
      line.isExceptionBatch = batch.isExceptionBatch
    // What goes out is taken from the batches that are there when it goes.
    if (line.isEnableExpiration && figure(line.unitQuantity) > 0)
      Object.assign(line, { manufactureDate: '', billManufactureDate: [] })
  }
}
