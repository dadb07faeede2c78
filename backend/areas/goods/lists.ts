import type { Context } from 'hono'
import type { ListQuery, View } from '../../kit/records'
import type { GoodsItem } from '../../master/goods'
import type { Session } from '../../system/session'
import type { OfferedGoodsFilter } from '@/api/bill'
import { omit } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { lastSale } from '../../bills/history'
import { shownLine, withPicture } from '../../bills/lineView'
import { lineFor } from '../../bills/save'
import { billsOf } from '../../bills/store'
import { answer, bodyOf } from '../../kit/envelope'
import { stockOf } from '../../ledger/stock'
import { customersOf } from '../../master/customers'
import { goodsOf, isScanned, MASTER_DATA } from '../../master/goods'
import { isQuoted } from '../../master/prices'
import { withTexts } from './detail'

const OFTEN_BOUGHT = 20
const IN_STOCK = 30

/** What a customer is offered from a warehouse. Flavours stand behind their main goods, unless one is scanned. */
export function offeredGoods(c: Context<Session>, filter: OfferedGoodsFilter): View<GoodsItem> {
  const { tenant } = c.var
  const customer = customersOf(tenant).find(filter.customerId)
  const brands = filter.saleOrderId ? billsOf(tenant).find(filter.saleOrderId).billBrand ?? [] : []
  const queryType = Number(filter.queryType)
  const needsStock = filter.stockQuery || queryType === IN_STOCK
  const onlyQuoted = customer.isOnlyOfferGoods && !filter.isNotOfferControl
  return (goods) => {
    const isOffered = (!goods.isStop || filter.busiState?.some(state => state < 0))
      && (filter.mainGoodsId || !goods.mainGoodsId || isScanned(goods, filter.keywords))
      && (!brands.length || brands.some(({ brandId }) => brandId === goods.brandId))
      && (!onlyQuoted || isQuoted(goods, customer))
      && (queryType !== OFTEN_BOUGHT || lastSale(tenant, customer.id, goods.id))
      && (!needsStock || stockOf(tenant, goods.id, filter.warehouseId).quantity > 0)
    return isOffered ? goods : undefined
  }
}

function listedGoods(c: Context<Session>, { scene }: Record<string, unknown>): View<GoodsItem> {
  return goods => scene === MASTER_DATA && goods.mainGoodsId ? undefined : withTexts(withPicture(c, goods))
}

/** Goods that can become a flavour: they aren't one yet, and have none. If the query gives the main goods' units, theirs must have the same sizes. */
function possibleFlavours(c: Context<Session>, { mainGoodsId, unitList }: Record<string, unknown>): View<GoodsItem> {
  const shapeOf = (units: GoodsItem['unitList']) => units.map(({ convertRelation }) => Number(convertRelation)).join()
  return (goods) => {
    const fits = !Array.isArray(unitList) || shapeOf(unitList) === shapeOf(goods.unitList)
    return fits && !goods.isMultiflavor && !goods.mainGoodsId && goods.id !== mainGoodsId ? withPicture(c, goods) : undefined
  }
}

export const lists = new Hono<Session>()
  .post('/goods/listPage', async (c) => {
    const { data = {}, page } = await bodyOf<ListQuery>(c)
    const orders = [...page?.orders ?? [], ...data.scene === MASTER_DATA ? [{ column: 'createTime', asc: false }] : []]
    return answer(c, goodsOf(c.var.tenant).page({ data, page: { ...page, orders } }, listedGoods(c, data)))
  })
  .post('/goods/subref/listpage', async (c) => {
    const { data = {}, page } = await bodyOf<ListQuery>(c)
    return answer(c, goodsOf(c.var.tenant).page({ data: omit(data, ['mainGoodsId']), page }, possibleFlavours(c, data)))
  })
  .post('/goods/app/sale/list/page', async (c) => {
    const { tenant } = c.var
    const query = await bodyOf<ListQuery & { data: OfferedGoodsFilter }>(c)
    const { customerId, warehouseId, unitType, billCatId = CATS.SALE.id } = query.data
    const { records, ...page } = goodsOf(tenant).page(query, offeredGoods(c, query.data))
    const customer = customersOf(tenant).find(customerId)
    return answer(c, {
      ...page,
      records: records.map(({ id, unitList, defaultSaleUnit }) => {
        const wanted = { id: '', goodsId: id, warehouseId, unitType: unitType ?? (defaultSaleUnit === '' ? undefined : defaultSaleUnit) ?? unitList.at(-1)!.unitType }
        return shownLine(c, lineFor(c, billCatId, customer.id, wanted), customer)
      }),
    })
  })
