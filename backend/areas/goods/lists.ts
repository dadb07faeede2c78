import type { Context } from 'hono'
import type { ListQuery, View } from '../../kit/records'
import type { GoodsItem } from '../../master/goods'
import type { Session } from '../../system/session'
import type { OfferedGoodsFilter } from '@/api/bill'
import { Hono } from 'hono'
import { lastSale } from '../../bills/history'
import { saleLine } from '../../bills/lines'
import { goodsRecord, shownLine, withPicture } from '../../bills/lineView'
import { billsOf } from '../../bills/store'
import { answer, bodyOf } from '../../kit/envelope'
import { stockOf } from '../../ledger/stock'
import { customersOf } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { isQuoted } from '../../master/prices'
import { recordRoutes } from '../../system/recordRoutes'

const OFTEN_BOUGHT = 20
const IN_STOCK = 30

/** What a customer is offered from a warehouse. Flavours stand behind their main goods. */
export function offeredGoods(c: Context<Session>, filter: OfferedGoodsFilter): View<GoodsItem> {
  const { tenant } = c.var
  const customer = customersOf(tenant).find(filter.customerId)
  const brands = filter.saleOrderId ? billsOf(tenant).find(filter.saleOrderId).billBrand ?? [] : []
  const queryType = Number(filter.queryType)
  const needsStock = filter.stockQuery || queryType === IN_STOCK
  const onlyQuoted = customer.isOnlyOfferGoods && !filter.isNotOfferControl
  return (goods) => {
    const isOffered = !goods.isStop
      && (filter.mainGoodsId || !goods.mainGoodsId)
      && (!brands.length || brands.some(({ brandId }) => brandId === goods.brandId))
      && (!onlyQuoted || isQuoted(goods, customer))
      && (queryType !== OFTEN_BOUGHT || lastSale(tenant, customer.id, goods.id))
      && (!needsStock || stockOf(tenant, goods.id, filter.warehouseId).quantity > 0)
    return isOffered ? goods : undefined
  }
}

export const lists = new Hono<Session>()
  .get('/goods/detail', c => answer(c, goodsRecord(c, goodsOf(c.var.tenant).find(c.req.query('goodsId')))))
  .route('/', recordRoutes(c => goodsOf(c.var.tenant), { list: '/goods/listPage' }, c => goods => withPicture(c, goods)))
  // Goods that are no flavour yet and have none.
  .route('/', recordRoutes(c => goodsOf(c.var.tenant), { list: '/goods/subref/listpage' }, c =>
    goods => goods.isMultiflavor || goods.mainGoodsId ? undefined : withPicture(c, goods)))
  .post('/goods/app/sale/list/page', async (c) => {
    const { tenant } = c.var
    const query = await bodyOf<ListQuery & { data: OfferedGoodsFilter }>(c)
    const { customerId, warehouseId, unitType } = query.data
    const { records, ...page } = goodsOf(tenant).page(query, offeredGoods(c, query.data))
    const customer = customersOf(tenant).find(customerId)
    return answer(c, {
      ...page,
      records: records.map(({ id, unitList }) => {
        const wanted = { id: '', goodsId: id, warehouseId, unitType: unitType ?? unitList.at(-1)!.unitType }
        return shownLine(c, saleLine(tenant, customer, wanted, lastSale(tenant, customer.id, id)), customer)
      }),
    })
  })
