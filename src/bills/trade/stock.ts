import type { Trade } from './types'
import type { Line } from '@/api/bill'
import { quietly } from '@/common/utils/request'
import { calcCost } from '../lines/calculation'

/** Finds the stock of a line. The server lists it by the id of the line, or for a supplier's bills only by that of the goods. */
export function stockOf<Stock extends { id?: string, goodsId?: string }>(line: Pick<Line, 'id' | 'goodsId'>, stocks: Stock[] | null | undefined) {
  return stocks?.find(({ id }) => id === line.id) ?? stocks?.find(({ goodsId }) => goodsId === line.goodsId)
}

/** Stock, costs and batches of a bill's lines as they are now. Nothing changes unless all is known. */
export async function refreshStockCostBatch(lines: Line[], { api, lines: rules }: Pick<Trade, 'api' | 'lines'>): Promise<void> {
  if (!lines.length)
    return
  const asked = lines.map(({ id, goodsId, warehouseId, unitType }) => ({ id, goodsId, warehouseId, unitType }))
  const dated = lines.filter(line => line.isEnableExpiration).map(({ id, goodsId, warehouseId }) => ({ id, goodsId, warehouseId }))
  const [stocks, costs, batches] = await Promise.all([
    api.queryGoodsStock(asked),
    api.queryGoodsCostPrice(asked),
    dated.length ? api.queryGoodsBatchException(dated) : [],
  ])

  for (const line of lines) {
    const own = ({ id }: { id: string }) => id === line.id
    const stock = stockOf(line, stocks)
    if (stock) {
      const { bookStockQty, bookStockQtyAssist, availableStockQty, availableStockQtyAssist, physicalStockQty, physicalStockQtyAssist } = stock
      Object.assign(line, { bookStockQty, bookStockQtyAssist, availableStockQty, availableStockQtyAssist, physicalStockQty, physicalStockQtyAssist })
    }
    const cost = costs?.find(own)
    if (cost) {
      line.costPrice = cost.costPrice
      calcCost(line)
      rules.finish(line)
    }
    // For a supplier's bills, the server may answer with something else than a list.
    const batch = Array.isArray(batches) ? batches.find(own) : undefined
    if (batch)
      line.isExceptionBatch = batch.isExceptionBatch
  }
}

/** The same in the background: the page doesn't wait for it, and if it fails, the figures stay as they are. */
export function refreshStockQuietly(lines: Line[], trade: Pick<Trade, 'api' | 'lines'>): void {
  quietly(() => refreshStockCostBatch(lines, trade)).catch(failure => console.warn('stock', failure))
}
