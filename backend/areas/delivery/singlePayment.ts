import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Figures } from './figures'
import type { Bill } from '@/api/bill'
import type { DeliveryCustomer, DeliveryPayment, FullFunding, SettleInfo } from '@/api/delivery'
import type { BillCat } from '@/common/config/bills'
import { groupBy, isEqual } from 'es-toolkit'
import { Hono } from 'hono'
import { CATS, getBillCatById } from '../../../src/common/config/bills'
import { paidBy } from '../../bills/payments'
import { saveBill } from '../../bills/save'
import { book, knownBill } from '../../bills/store'
import { ACTION } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { INTO_ACCOUNT, ON_ACCOUNT } from '../sale/money'
import { allFigures, delivered, figuresOf, isPayable, lineOf, owedOf, PAID_WITH_ORDER, RETURN, withoutDebt } from './figures'
import { pay, theRest, tripToSettle } from './settling'
import { billAt, stopOf, tripsOf } from './trip'

const INTO_FUNDS = 20

/** Nobody refuses more than he was brought. */
function requireReturnsWithinSource({ billDetail = [] }: Partial<Bill>): void {
  const bySource = groupBy(billDetail.filter(({ parentId1 }) => parentId1), ({ parentId1 }) => parentId1!)
  for (const [sourceId, lines] of Object.entries(bySource)) {
    const brought = Number(billDetail.find(({ id }) => id === sourceId)?.quantity ?? 0)
    const refused = -sumOf(lines, ({ quantity }) => quantity)
    if (refused * brought <= 0 || Math.abs(refused) > Math.abs(brought))
      throw new Refusal('退货数量不能超过源商品销售数量')
  }
}

const moneyOf = (bill?: Partial<Bill>) => withoutDebt(bill?.billPayment).map(({ paymentType, paymentAmount }) => [paymentType, Number(paymentAmount)])

/** A new bill is approved at once; one that the delivery holds is approved already, and stays so. */
function saveInto(c: Context<Session>, sent: Partial<Bill>, cat: BillCat, isNew: boolean): void {
  const { tenant } = c.var
  const trip = tripToSettle(c, sent.lockId)
  const known = trip.stops.find(({ billId, isOld }) => billId === sent.id && !isOld)
  if (!known && (!isNew || knownBill(tenant, sent.id)))
    throw new Refusal('该单据不在配送单中')
  // The correction may have been begun before the money was taken.
  if (known?.isSettled && !known.isPaidByCorrection)
    throw new Refusal(`【${billAt(tenant, known).billNo}】已结算，请先取消结算再改单`)
  requireReturnsWithinSource(sent)
  const paidBefore = moneyOf(known && billAt(tenant, known))
  const saved = saveBill(c, cat, sent, isNew ? ACTION.approve : ACTION.save)
  const stop = known ?? { id: newId(), billId: saved.id }
  // Money that is entered with the correction settles the bill as well.
  if (!isEqual(moneyOf(saved), paidBefore)) {
    const isPaid = moneyOf(saved).length > 0
    Object.assign(stop, { isSettled: isPaid, isPaidByCorrection: isPaid })
  }
  book(tenant, { ...trip, stops: known ? trip.stops : [...trip.stops, stop] })
}

const isOpen = ({ stop }: Figures) => !stop.isSettled

function deliveredOn(c: Context<Session>, tripId?: string): Figures[] {
  return delivered(allFigures(c.var.tenant, tripToSettle(c, tripId)))
}

/** The bills that are settled together for a customer: his open ones. If none is open, the request is a repeated one, for the same bills. */
function chosenBy(customerId: string, figures: Figures[]): Figures[] {
  const own = figures.filter(({ bill }) => bill.customerId === customerId).filter(isPayable)
  return own.some(isOpen) ? own.filter(isOpen) : own.filter(({ stop }) => stop.isByCustomer)
}

const owedBy = (figures: Figures[]) => rounded(sumOf(figures.filter(isPayable), owedOf))

function customerOf(figures: Figures[]): DeliveryCustomer {
  const { customerId = '', customerName = '' } = figures[0].bill
  return {
    customerId,
    customerName,
    amount: owedBy(figures),
    specialAdvanceAmount: paidBy(figures.flatMap(({ payments }) => payments).filter(({ paymentType }) => paymentType === PAID_WITH_ORDER)),
    billNums: figures.length,
    hasReturnOrder: figures.some(({ billType }) => billType === RETURN),
  }
}

/** The bills of a delivery that is on the road, one by one or in batches. */
export const singlePayment = new Hono<Session>()
  .basePath('/bill/single/payment')
  .post('/sale/save', async c => answer(c, saveInto(c, await bodyOf(c), CATS.SALE, true)))
  .post('/sale/return/save', async c => answer(c, saveInto(c, await bodyOf(c), CATS.SALE_RETURN, true)))
  .post('/modify', async (c) => {
    const sent = await bodyOf<Partial<Bill>>(c)
    return answer(c, saveInto(c, sent, getBillCatById(sent.billCatId) ?? CATS.SALE, false))
  })
  .post('/delivered', async (c) => {
    const { id, billId, isNotDelivered } = await bodyOf<{ id: string, billId: string, isNotDelivered: boolean }>(c)
    const trip = tripToSettle(c, billId)
    const stop = stopOf(trip, id)
    const { billNo, hasSettlement, isReturn } = lineOf(figuresOf(c.var.tenant, trip, stop))
    if (isNotDelivered && (hasSettlement || isReturn))
      throw new Refusal(`【${billNo}】已结算或已拒收，不能标记未送`)
    stop.isNotDelivered = isNotDelivered
    return answer(c)
  })
  .post('/settleinfo', async (c) => {
    const { billId, billDetailId } = await bodyOf<DeliveryPayment>(c)
    const trip = tripToSettle(c, billId)
    const { amount, odd, payments } = figuresOf(c.var.tenant, trip, stopOf(trip, billDetailId))
    return answer(c, { receivableAmount: amount, eraseOddAmount: odd || undefined, billPayment: payments } satisfies SettleInfo)
  })
  .post('/settle', async (c) => {
    const { billId, billDetailId, billPayment, eraseOddAmount } = await bodyOf<DeliveryPayment>(c)
    const trip = tripToSettle(c, billId)
    return answer(c, pay(c.var.tenant, trip, [{ stop: stopOf(trip, billDetailId), billPayment, eraseOddAmount }]))
  })
  .post('/cancelSettle', async (c) => {
    const { tenant } = c.var
    const { billDetailId } = await bodyOf<DeliveryPayment>(c)
    const trip = tripToSettle(c, tripsOf(tenant).find(({ stops }) => stops.some(({ id }) => id === billDetailId))?.id)
    const figures = figuresOf(tenant, trip, stopOf(trip, billDetailId))
    return answer(c, pay(tenant, trip, [theRest(tenant, figures, { paymentType: ON_ACCOUNT })], { isSettled: false }))
  })
  .post('/fullFunding', async (c) => {
    const { tenant } = c.var
    const { billId, billDetailIds, optType, fundAccountId } = await bodyOf<FullFunding>(c)
    const trip = tripToSettle(c, billId)
    const way = { paymentType: optType === INTO_FUNDS ? INTO_ACCOUNT : ON_ACCOUNT, fundAccountId }
    const chosen = billDetailIds.map(id => figuresOf(tenant, trip, stopOf(trip, id)))
    return answer(c, pay(tenant, trip, chosen.filter(isPayable).map(figures => theRest(tenant, figures, way))))
  })
  .post('/customer/detail', async (c) => {
    const figures = deliveredOn(c, (await bodyOf<{ billId: string }>(c)).billId).filter(isOpen)
    const list = Object.values(groupBy(figures, ({ bill }) => bill.customerId ?? '')).map(customerOf)
    return answer(c, { list, amount: owedBy(figures) })
  })
  .post('/list/bill', async (c) => {
    const { billId, customerId } = await bodyOf<DeliveryCustomer>(c)
    const figures = deliveredOn(c, billId).filter(isOpen).filter(({ bill }) => bill.customerId === customerId)
    return answer(c, figures.map(({ bill }) => ({ billId: bill.id, billNo: bill.billNo })))
  })
  .post('/confirmSettle', async (c) => {
    const { tenant } = c.var
    const customers = await bodyOf<DeliveryCustomer[]>(c)
    const trip = tripToSettle(c, customers[0]?.billId)
    const figures = deliveredOn(c, trip.id)
    const payings = customers.flatMap(({ customerId, paymentType = ON_ACCOUNT, fundAccountId, employeeId }) =>
      chosenBy(customerId, figures).map(figures => theRest(tenant, figures, { paymentType, fundAccountId, employeeId })))
    return answer(c, pay(tenant, trip, payings, { isByCustomer: true }))
  })
