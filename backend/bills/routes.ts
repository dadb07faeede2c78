import type { ListQuery } from '../kit/records'
import type { Session } from '../system/session'
import type { BillType, Call, StoredBill } from './billType'
import type { BalanceQuery, BillKey, Payment } from '@/api/bill'
import { omit, pick } from 'es-toolkit'
import { Hono } from 'hono'
import { answer, bodyOf } from '../kit/envelope'
import { advanceOf, prepaidOf } from '../ledger/balances'
import { actOn, copyOf } from './actions'
import { draftRoutes } from './drafts'
import { batchRoutes, completion, costRoutes, otherBillGoods, stockRoutes } from './goodsRoutes'
import { tblActionsOf } from './grants'
import { listOf, statesOf } from './lists'
import { printTimes } from './printTimes'
import { billTypes } from './registry'
import { newBill, saveBill, settle } from './save'
import { billsOf } from './store'
import { ACTION } from './usualActions'
import { shownBill, shownHeader } from './view'

const usualCalls: Record<Call, (type: BillType) => Hono<Session>> = {
  list: type => new Hono<Session>().post('/list/page', async (c) => {
    const { records, ...page } = listOf(c.var.tenant, type).page(await bodyOf<ListQuery>(c))
    const told = (bill: StoredBill) => type.answers?.list ? pick(bill, [...type.answers.list]) : { ...bill, billDetail: undefined }
    return answer(c, { ...page, records: records.map(bill => ({ ...told(bill), tblActions: tblActionsOf(c.var, bill) })) })
  }),

  write: type => new Hono<Session>()
    .post('/create', (c) => {
      const created = shownHeader(c, newBill(c, type.cat))
      return answer(c, type.answers?.create ? pick(created, [...type.answers.create]) : created)
    })
    .post('/save', async (c) => {
      const saved = saveBill(c, type.cat, await bodyOf<Partial<StoredBill>>(c), Number(c.req.query('tradeActionKind')) || undefined)
      return answer(c, pick(saved, [...type.answers?.save ?? ['id']]))
    })
    .route('/cache', draftRoutes(type)),

  copy: () => new Hono<Session>().post('/copy', async c => answer(c, omit(shownBill(c, copyOf(c, (await bodyOf<BillKey>(c)).billId)), ['billState']))),

  pay: () => new Hono<Session>().post('/payment/save', async (c) => {
    const { billPayment } = settle(c, Number(c.req.query('tradeActionKind')) || ACTION.settle, await bodyOf<Payment>(c))
    return answer(c, { billPayment: billPayment?.filter(({ acctAttr }) => acctAttr) })
  }),

  balance: () => new Hono<Session>().post('/query/advance/balance/lock/bill', async (c) => {
    const { billId, comegoId } = await bodyOf<BalanceQuery>(c)
    return answer(c, { ...advanceOf(c.var.tenant, comegoId, billId), ...prepaidOf(c.var.tenant, comegoId, billId) })
  }),

  complete: completion,
  stock: () => stockRoutes,
  costs: () => costRoutes,
  batches: () => batchRoutes,
  print: () => printTimes,
}

function billRoutes(type: BillType): Hono<Session> {
  const routes = new Hono<Session>()
    .get('/detail/byid', c => answer(c, shownBill(c, billsOf(c.var.tenant).find(c.req.query('id')))))
  for (const [path] of Object.entries(type.actions).filter(([, { changes, hasNoPath }]) => changes && !hasNoPath))
    routes.post(`/${path}`, async c => answer(c, { handles: actOn(c, path, [await bodyOf<BillKey[]>(c)].flat()) }))
  for (const call of type.calls)
    routes.route('/', usualCalls[call](type))
  return routes
}

/** The routes of all types of bills. They come after those of the areas, so an area can answer a call in its own way. */
export function allBillRoutes(): Hono<Session> {
  const routes = new Hono<Session>()
    .route('/', otherBillGoods)
    .get('/sys/query/bill/state', c => answer(c, statesOf(billTypes().find(({ cat }) => cat.id === Number(c.req.query('billCatId'))))))
  for (const type of billTypes())
    routes.route(type.cat.baseUrl, billRoutes(type))
  return routes
}
