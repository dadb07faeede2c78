import type { ListQuery } from '../kit/records'
import type { Session } from '../system/session'
import type { Bill, BillKey, CompletionQuery } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { Hono } from 'hono'
import { CATS } from '../../src/common/config/bills'
import { answer, bodyOf, Refusal } from '../kit/envelope'
import { stockOf } from '../ledger/stock'
import { customersOf } from '../master/customers'
import { goodsOf } from '../master/goods'
import { unitText } from '../master/units'
import { actOn, copyOf } from './actions'
import { shownLine } from './lineView'
import { lineFor, newBill, saveBill } from './save'
import { billsOf, SALE_SIDE } from './store'
import { shownBill, shownHeader } from './view'

/** The calls that a kind of bill has under its own path. */
function billRoutes(cat: BillCat): Hono<Session> {
  // The list of sale bills shows returns too.
  const listed = cat === CATS.SALE ? SALE_SIDE : [cat.id]

  return new Hono<Session>()
    .basePath(cat.baseUrl)
    .post('/create', c => answer(c, shownHeader(c, newBill(c, cat))))
    .post('/list/page', async (c) => {
      const { records, ...page } = billsOf(c.var.tenant).page(await bodyOf<ListQuery>(c), bill => listed.includes(bill.billCatId) ? bill : undefined)
      return answer(c, { ...page, records: records.map(({ billDetail, ...row }) => shownHeader(c, row)) })
    })
    .get('/detail/byid', (c) => {
      const bill = billsOf(c.var.tenant).find(c.req.query('id'), bill => bill.billCatId === cat.id ? bill : undefined)
      return answer(c, shownBill(c, bill))
    })
    .post('/save', async (c) => {
      const saved = saveBill(c, cat, await bodyOf<Partial<Bill>>(c), Number(c.req.query('tradeActionKind')) || undefined)
      return answer(c, shownHeader(c, saved))
    })
    .post('/copy', async (c) => {
      const { billId } = await bodyOf<BillKey>(c)
      return answer(c, shownBill(c, copyOf(c, cat, billId)))
    })
    .post('/goods/auto/complete', async (c) => {
      const { comegoId, goodsInfo } = await bodyOf<CompletionQuery>(c)
      const customer = customersOf(c.var.tenant).rows.find(({ id }) => id === comegoId)
      return answer(c, goodsInfo.map(wanted => shownLine(c, lineFor(c, cat.id, comegoId, wanted), customer)))
    })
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
    .post('/:action{(?:un)?approve|(?:in)?active|cancel|red|(?:un)?verify}', async c =>
      answer(c, { handles: actOn(c, cat, c.req.param('action'), await bodyOf<BillKey[]>(c)) }))
}

const kinds = [
  CATS.SALE,
  CATS.SALE_RETURN,
  CATS.SALE_ORDER,
  CATS.PURCHASE,
  CATS.PURCHASE_RETURN,
  CATS.PURCHASE_ORDER,
  CATS.DISPATCH,
  CATS.INVENTORY,
  CATS.INVENTORY_PROFIT_LOSS,
]

/** All bills that move goods. */
export const bills = new Hono<Session>()
for (const cat of kinds)
  bills.route('/', billRoutes(cat))
