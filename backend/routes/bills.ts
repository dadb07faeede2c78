import type { ListQuery } from '../records'
import type { Session } from '../session'
import type { Bill, BillKey, CompletionQuery, VoiceQuery } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { Hono } from 'hono'
import { CATS } from '../../src/common/config/bills'
import { advanceBill, lineFor, newBill, saveBill, shownBill } from '../billing'
import { APPROVED, billsOf, CANCELLED, EFFECTIVE, SALE_SIDE, SAVED, withFigures } from '../data/bills'
import { customersOf } from '../data/customers'
import { goodsOf } from '../data/goods'
import { newId } from '../data/make'
import { stockOf } from '../data/stock'
import { unitText } from '../data/units'
import { understand } from '../data/voice'
import { answer, bodyOf, Refusal } from '../envelope'
import { shownLine } from '../lineView'

interface Action {
  name: string
  from: number[]
  changes: Pick<Partial<Bill>, 'billState' | 'verifyState'>
}

/** By the end of their path. */
const actions: Record<string, Action> = {
  approve: { name: '审核', from: [SAVED], changes: { billState: APPROVED } },
  unapprove: { name: '取消审核', from: [APPROVED], changes: { billState: SAVED } },
  active: { name: '生效', from: [SAVED, APPROVED], changes: { billState: EFFECTIVE } },
  inactive: { name: '取消生效', from: [EFFECTIVE], changes: { billState: APPROVED } },
  cancel: { name: '作废', from: [SAVED, APPROVED], changes: { billState: CANCELLED } },
  verify: { name: '对单', from: [SAVED, APPROVED, EFFECTIVE], changes: { verifyState: 1 } },
  unverify: { name: '取消对单', from: [SAVED, APPROVED, EFFECTIVE], changes: { verifyState: 0 } },
}

/** The calls that a kind of bill has under its own path. */
function billRoutes(cat: BillCat): Hono<Session> {
  // The list of sale bills shows returns too.
  const listed = cat === CATS.SALE ? SALE_SIDE : [cat.id]

  return new Hono<Session>()
    .basePath(cat.baseUrl)
    .post('/create', c => answer(c, newBill(c, cat)))
    .post('/list/page', async (c) => {
      const { records, ...page } = billsOf(c.var.tenant).page(await bodyOf<ListQuery>(c), bill => listed.includes(bill.billCatId) ? bill : undefined)
      return answer(c, { ...page, records: records.map(({ billDetail, ...row }) => row) })
    })
    .get('/detail/byid', (c) => {
      const bill = billsOf(c.var.tenant).find(c.req.query('id'), bill => bill.billCatId === cat.id ? bill : undefined)
      return answer(c, shownBill(c, bill))
    })
    .post('/save', async c => answer(c, saveBill(c, cat, await bodyOf<Partial<Bill>>(c), c.req.query('tradeActionKind'))))
    .post('/copy', async (c) => {
      const { billId } = await bodyOf<BillKey>(c)
      const { billDetail, customerId, customerName, supplierId, supplierName, address, contacter, phone } = billsOf(c.var.tenant).find(billId)
      const copied = withFigures({
        ...newBill(c, cat),
        ...{ customerId, customerName, supplierId, supplierName, address, contacter, phone },
        billDetail: billDetail.map(line => ({ ...line, id: newId() })),
      })
      return answer(c, shownBill(c, copied))
    })
    .post('/goods/auto/complete', async (c) => {
      const { comegoId, goodsInfo } = await bodyOf<CompletionQuery>(c)
      const customer = customersOf(c.var.tenant).rows.find(({ id }) => id === comegoId)
      return answer(c, goodsInfo.map(wanted => shownLine(c, lineFor(c, cat.id, comegoId, wanted), customer)))
    })
    .post('/voice/billing/goods', async (c) => {
      const { comegoId, warehouseId, voiceTextTokens } = await bodyOf<VoiceQuery>(c)
      const offered = goodsOf(c.var.tenant).filter({ status: false, mainGoodsId: 0 })
      const details = understand(voiceTextTokens, offered).map(({ goods, unit, quantity }) =>
        shownLine(c, lineFor(c, cat.id, comegoId, { id: newId(), goodsId: goods.id, warehouseId, unitType: unit.unitType, unitQuantity: quantity })))
      return answer(c, { voiceToken: newId(), details })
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
    .post('/:action{(?:un)?approve|(?:in)?active|cancel|(?:un)?verify}', async (c) => {
      const { name, from, changes } = actions[c.req.param('action')]
      const bills = billsOf(c.var.tenant)
      const handles = (await bodyOf<BillKey[]>(c)).map(({ billId }) => {
        const bill = bills.find(billId)
        if (!from.includes(bill.billState))
          return { handleFlag: false, handleMsg: `【${bill.billNo}】当前状态不能${name}`, handleTitle: name }
        advanceBill(c.var.tenant, bill, changes, c.req.query('ignoreError') === 'true')
        return { handleFlag: true, handleMsg: `${name}成功`, handleTitle: name }
      })
      return answer(c, { handles })
    })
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
