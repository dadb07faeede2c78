import type { Context } from 'hono'
import type { Envelope } from '../../kit/envelope'
import type { ListQuery, Page } from '../../kit/records'
import type { Session } from '../../system/session'
import type { Count } from './count'
import type { StockLine } from '@/api/stockModel'
import { omit, pick } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { requireGrant } from '../../bills/grants'
import { shownLine } from '../../bills/lineView'
import { newNumber, saveBill } from '../../bills/save'
import { CANCELLED, DRAFT, EFFECTIVE, SAVED } from '../../bills/states'
import { billsOf, book, knownBill } from '../../bills/store'
import { shownBill, shownHeader } from '../../bills/view'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { Records } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { COMPARED, differences, GENERATED, goodsIn, QUICK_ACTIVE, QUICK_INACTIVE } from './count'
import { lineAtCost } from './lines'
import { differencesBill } from './profitLoss'

function countOf(c: Context<Session>, id?: string): Count {
  return billsOf(c.var.tenant).find(id, bill => bill.billCatId === CATS.INVENTORY.id ? bill : undefined) as Count
}

/** A warehouse holds a thousand goods, and a count needs none of their prices. */
function withoutPrices(c: Context<Session>, line: StockLine) {
  const { goodsDetail, ...shown } = shownLine(c, line)
  return { ...shown, goodsDetail: { ...goodsDetail, priceList: undefined } }
}

function comparison(c: Context<Session>) {
  const count = countOf(c, c.req.query('billId'))
  if (![COMPARED, GENERATED].includes(count.billState))
    throw new Refusal(`【${count.billNo}】的当前状态不能查看比对`)
  return answer(c, { ...count, billDetail: differences(c.var.tenant, count).map(line => withoutPrices(c, line)) })
}

function bookDifferences({ var: { tenant } }: Context<Session>, count: Count): void {
  const header = { id: newId(), billNo: newNumber(tenant, CATS.INVENTORY_PROFIT_LOSS.id), billState: EFFECTIVE }
  book(tenant, differencesBill(count, differences(tenant, count), header))
}

function done(c: Context, name: string) {
  return answer(c, { handles: [{ handleFlag: true, handleMsg: `${name}成功`, handleTitle: name, isBlockEx: false }] })
}

export const counting = new Hono<Session>()
  .basePath('/bill/inventory')
  // Only saves, whatever `tradeActionKind` says: the app asks for the comparison in a second call.
  .post('/save', async c => answer(c, shownHeader(c, saveBill(c, CATS.INVENTORY, await bodyOf(c)))))
  .get('/query/notinventory/goods', (c) => {
    const { tenant } = c.var
    const { warehouseId } = c.req.query()
    return answer(c, goodsIn(tenant, warehouseId).map(goodsId => withoutPrices(c, lineAtCost(tenant, { id: '', goodsId, warehouseId }))))
  })
  .post('/query/details/byids', async (c) => {
    const { ids } = await bodyOf<{ ids: string[] }>(c)
    return answer(c, ids.map(id => pick(shownBill(c, countOf(c, id)), ['billNo', 'billDetail'])))
  })
  .get('/query/compare/result', comparison)
  .get('/stock/costprice/refresh', comparison)
  .post('/quick/active', async (c) => {
    const sent = await bodyOf<Count>(c)
    requireGrant(c.var, knownBill(c.var.tenant, sent.id) ?? { id: sent.id, billCatId: CATS.INVENTORY.id, billState: DRAFT }, QUICK_ACTIVE)
    bookDifferences(c, saveBill(c, CATS.INVENTORY, sent) as Count)
    return answer(c, 'S_OK')
  })
  .get('/quick/active/byid', (c) => {
    const count = countOf(c, c.req.query('id'))
    requireGrant(c.var, count, QUICK_ACTIVE)
    bookDifferences(c, count)
    return done(c, '一键生效')
  })
  .get('/quick/cancel', (c) => {
    const { tenant } = c.var
    const booked = billsOf(tenant).find(c.req.query('gainLossId'))
    const count = countOf(c, booked.dataSourceId)
    if (count.gainLossId !== booked.id)
      throw new Refusal(`【${booked.billNo}】已作废`)
    requireGrant(c.var, count, QUICK_INACTIVE)
    book(tenant, { ...booked, billState: CANCELLED })
    book(tenant, { ...countOf(c, count.id), billState: SAVED })
    return done(c, '一键撤销')
  })

/** Flavours for a count come without `costPrice`, the cost of a small unit: their `unitPrice` is the cost of their own unit. */
export const countedFlavours = new Hono<Session>()
  .post('/goods/app/other/bill/list/page', async (c, next) => {
    const { data: { mainGoodsId, billCatId } } = await bodyOf<ListQuery & { data: { mainGoodsId?: string, billCatId: number } }>(c)
    await next()
    if (!mainGoodsId || billCatId !== CATS.INVENTORY.id)
      return
    const { result }: Envelope<Page<StockLine>> = await c.res.json()
    c.res = answer(c, { ...result, records: result.records?.map(line => omit(line, ['costPrice'])) })
  })

export const barcodes = new Hono<Session>()
  .post('/goods/price/mgnt/listPage', async (c) => {
    const query = await bodyOf<ListQuery>(c)
    const found = goodsOf(c.var.tenant).filter({ status: query.data?.status, busiState: query.data?.busiState }).flatMap(({ id, name, unitList }) =>
      unitList.filter(({ barcode }) => barcode && barcode === query.data?.unitBarcode).map(({ unitType }) => ({ id, name, unitType })))
    return answer(c, new Records(found).page(query))
  })
