import type { ListQuery } from '../kit/records'
import type { Session } from '../system/session'
import type { BillType } from './billType'
import type { CompletionQuery, StockQuery } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../kit/envelope'
import { costOf, isOld, stockOf } from '../ledger/stock'
import { customersOf } from '../master/customers'
import { goodsOf, isScanned } from '../master/goods'
import { unitText } from '../master/units'
import { lineStock, shownLine } from './lineView'
import { lineFor } from './save'
import { billsOf } from './store'

export const stockRoutes = new Hono<Session>()
  .post('/goods/stock/query', async (c) => {
    const lines = await bodyOf<StockQuery[]>(c)
    return answer(c, lines.map(line => lineStock(c, line)))
  })
  .post('/goods/exception/batch/fresh', async (c) => {
    const lines = await bodyOf<StockQuery[]>(c)
    return answer(c, lines.map(({ id, goodsId, warehouseId = '' }) => ({ id, isExceptionBatch: stockOf(c.var.tenant, goodsId, warehouseId).batches.some(isOld) })))
  })

export const costRoutes = new Hono<Session>()
  .post('/goods/costprice/query', async (c) => {
    const lines = await bodyOf<StockQuery[]>(c)
    return answer(c, lines.map(({ id, goodsId }) => ({ id, costPrice: costOf(goodsOf(c.var.tenant).find(goodsId)) })))
  })

export const batchRoutes = new Hono<Session>()
  .post('/goods/batch/query', async (c) => {
    const { goodsId, warehouseId } = await bodyOf<{ goodsId: string, warehouseId: string }>(c)
    const { unitList } = goodsOf(c.var.tenant).find(goodsId)
    return answer(c, stockOf(c.var.tenant, goodsId, warehouseId).batches.map(({ manufactureDate, quantity }) =>
      ({ manufactureDate, availableStockQtyAssist: unitText(quantity, unitList) })))
  })
  .get('/query/batch/byid', (c) => {
    const line = billsOf(c.var.tenant).rows.flatMap(({ billDetail }) => billDetail).find(({ id }) => id === c.req.query('id'))
    if (!line)
      throw new Refusal('商品明细不存在')
    const { unitList } = goodsOf(c.var.tenant).find(line.goodsId)
    const batches = line.billManufactureDate ?? (line.manufactureDate ? [{ manufactureDate: line.manufactureDate, quantity: Number(line.quantity) }] : [])
    return answer(c, {
      batchList: batches.map(({ manufactureDate, quantity }) => ({ manufactureDate, unitAssist: unitText(quantity, unitList) })),
      unitAssistTotal: unitText(Number(line.quantity), unitList),
    })
  })

/** Fills in lines, priced as the type does it. */
export function completion({ cat }: BillType): Hono<Session> {
  return new Hono<Session>()
    .post('/goods/auto/complete', async (c) => {
      const { comegoId, goodsInfo } = await bodyOf<CompletionQuery>(c)
      const customer = customersOf(c.var.tenant).rows.find(({ id }) => id === comegoId)
      return answer(c, goodsInfo.map(wanted => shownLine(c, lineFor(c, cat.id, comegoId, wanted), customer)))
    })
}

/** The pages of flavours pass their filters on as text. */
interface OtherGoodsFilter {
  billCatId: number | string
  supplierId?: string
  warehouseId?: string
  mainGoodsId?: string
  keywords?: string
  /** True or 10 available stock, 20 book stock. */
  stockQuery?: unknown
  unitType?: UnitType
}

/** The goods for bills without a customer, as lines of the bill's type. Flavours come only if `mainGoodsId` asks for them, or if one is scanned. */
export const otherBillGoods = new Hono<Session>()
  .post('/goods/app/other/bill/list/page', async (c) => {
    const { tenant } = c.var
    const query = await bodyOf<ListQuery & { data: OtherGoodsFilter }>(c)
    const { billCatId, supplierId, warehouseId = '', mainGoodsId, keywords, stockQuery, unitType } = query.data
    const isInStock = (goodsId: string) => {
      const { quantity, locked } = stockOf(tenant, goodsId, warehouseId)
      return { true: quantity > locked, 10: quantity > locked, 20: quantity > 0 }[String(stockQuery)] ?? true
    }
    const { records, ...page } = goodsOf(tenant).page(query, goods =>
      (mainGoodsId || !goods.mainGoodsId || isScanned(goods, keywords)) && isInStock(goods.id) ? goods : undefined)
    return answer(c, {
      ...page,
      records: records.map(({ id, unitList }) => {
        const wanted = { id: '', goodsId: id, warehouseId, unitType: unitType ?? unitList.at(-1)!.unitType }
        return shownLine(c, lineFor(c, Number(billCatId), supplierId, wanted))
      }),
    })
  })
