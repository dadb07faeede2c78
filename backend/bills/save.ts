import type { Context } from 'hono'
import type { Stage } from '../areas/sale/checks'
import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { StoredBill } from './store'
import type { Bill, Line, WantedLine } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import dayjs from 'dayjs'
import { CATS } from '../../src/common/config/bills'
import { checkSale, moveStock } from '../areas/sale/checks'
import { Refusal } from '../kit/envelope'
import { belongingTo, newId } from '../kit/make'
import { customersOf } from '../master/customers'
import { employeesOf } from '../master/staff'
import { setupOf } from '../system/setup'
import { ACTION, requireGrant } from './grants'
import { withNames } from './headers'
import { goodsLine, purchaseLine, saleLine, withProfit } from './lines'
import { checkPayments } from './paymentChecks'
import { storedPayments } from './payments'
import { APPROVED, billsOf, DRAFT, EFFECTIVE, lastSale, SALE_SIDE, SAVED, withFigures } from './store'

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

const numbered = belongingTo<Tenant, { count: number }>(() => ({ count: 0 }))

const prefixes: Record<string, string> = { sale: 'XS', sale_return: 'XT', sale_order: 'DD', purchase: 'CG', purchase_return: 'CT' }

export function newNumber(tenant: Tenant, code: string): string {
  return `${prefixes[code] ?? 'DJ'}${dayjs().format('YYYYMMDDHHmm')}${String(++numbered(tenant).count).padStart(4, '0')}`
}

/** A bill that exists only in the app until it is saved. */
export function newBill({ var: { tenant, member } }: Context<Session>, { id: billCatId, code }: BillCat): StoredBill {
  const employee = employeesOf(tenant).rows.find(({ name }) => name === member.user.name)
  return withFigures(withNames(tenant, {
    id: newId(),
    billNo: newNumber(tenant, code),
    billCatId,
    billState: DRAFT,
    businessTime: now(),
    createTime: now(),
    handledBy: employee?.id,
    departmentId: employee?.departmentId,
    warehouseId: employee?.defaultWarehouseId,
    dataSourceType: 25,
    eraseOddAmount: 0,
    billDetail: [],
    billAssist: [],
    billPayment: [],
  }))
}

const PURCHASE_SIDE: number[] = [CATS.PURCHASE.id, CATS.PURCHASE_RETURN.id, CATS.PURCHASE_ORDER.id]
const PRICED_FOR_CUSTOMER: number[] = [...SALE_SIDE, CATS.SALE_ORDER.id]

/** A line of any kind of bill, priced for the customer or by the purchase prices. */
export function lineFor({ var: { tenant } }: Context<Session>, billCatId: number, partyId: string | undefined, wanted: WantedLine): Line {
  if (PRICED_FOR_CUSTOMER.includes(billCatId) && partyId)
    return saleLine(tenant, customersOf(tenant).find(partyId), wanted, lastSale(tenant, partyId, wanted.goodsId))
  return PURCHASE_SIDE.includes(billCatId) ? purchaseLine(tenant, wanted) : goodsLine(tenant, wanted)
}

/** The app sends ids and what was typed; names and the rest of the lines are filled in. */
function fillIn(c: Context<Session>, bill: StoredBill): StoredBill {
  const billDetail = bill.billDetail.map(({ goodsDetail, ...line }) => {
    const filled = { ...lineFor(c, bill.billCatId, bill.customerId, line), ...line }
    return SALE_SIDE.includes(bill.billCatId) ? withProfit(filled) : filled
  })
  return withFigures({ ...withNames(c.var.tenant, bill), billDetail })
}

/** The state that a bill has after it was saved by an action. */
const states: Record<number, number> = {
  [ACTION.save]: SAVED,
  [ACTION.active]: EFFECTIVE,
  [ACTION.inactive]: SAVED,
  [ACTION.approve]: APPROVED,
  [ACTION.unapprove]: SAVED,
}

const stages: Record<number, Stage> = { [SAVED]: 'save', [APPROVED]: 'approve', [EFFECTIVE]: 'effect' }

/** Without a business time a bill takes the time of its saving or of its coming into effect, as the tenant has chosen. */
export function businessTimeOf(tenant: Tenant, { businessTime, billState, updateTime }: Partial<StoredBill>): string {
  if (businessTime)
    return businessTime
  if (setupOf(tenant).salingBusinessTimeType === 0)
    return updateTime ?? now()
  return billState === EFFECTIVE ? now() : ''
}

/** What speaks against a bill as it would be. */
export function checkBill(tenant: Tenant, bill: StoredBill, ignoreError: boolean, receivable?: unknown): void {
  checkPayments(tenant, bill, billsOf(tenant).rows.find(({ id }) => id === bill.id))
  checkSale(tenant, bill, stages[bill.billState] ?? 'save', ignoreError, receivable)
}

/** Puts a bill in its place, and the stock where it then is. */
export function storeBill(tenant: Tenant, bill: StoredBill): StoredBill {
  const bills = billsOf(tenant)
  const known = bills.rows.find(({ id }) => id === bill.id)
  const before = known && { ...known }
  const saved = bills.save(bill)
  moveStock(tenant, before, saved)
  return saved
}

function requireSavable(c: Context<Session>, cat: BillCat, sent: Partial<Bill>, kind: number, known?: StoredBill): void {
  if (known && known.billCatId !== cat.id)
    throw new Refusal('单据类型不符')
  // Whoever settles a delivery changes the bills that it holds as if they were only saved.
  const isHeld = known?.lockId && known.lockId === sent.lockId
  const target = known ?? { billCatId: cat.id, billState: DRAFT }
  requireGrant(c.var, isHeld ? { ...target, lockId: undefined, billState: SAVED } : target, kind)
  if (known?.billState === EFFECTIVE && kind !== ACTION.inactive)
    throw new Refusal('单据已生效，不能修改')
  if (!sent.billDetail?.length)
    throw new Refusal('请先选择商品')
  if (SALE_SIDE.includes(cat.id) && !sent.customerId)
    throw new Refusal('请先选择客户')
}

/** Saving a known bill changes it: however often an answer gets lost, there is one bill. */
export function saveBill(c: Context<Session>, cat: BillCat, sent: Partial<Bill>, kind: number = ACTION.save): StoredBill {
  const { tenant } = c.var
  const { rows } = billsOf(tenant)
  const known = rows.find(({ id }) => id === sent.id)
  requireSavable(c, cat, sent, kind, known)
  const billNo = sent.billNo || known?.billNo || newNumber(tenant, cat.code)
  if (rows.some(bill => bill !== known && bill.billNo === billNo))
    throw new Refusal(`单据编号【${billNo}】已存在`)
  const id = sent.id || newId()
  const billState = states[kind] ?? SAVED
  const bill = fillIn(c, {
    createTime: now(),
    openAmount: 0,
    ...known,
    ...sent,
    id,
    billNo,
    billCatId: cat.id,
    billState,
    updateTime: now(),
    businessTime: businessTimeOf(tenant, { businessTime: sent.businessTime ?? known?.businessTime, billState }),
    billDetail: sent.billDetail!,
    billPayment: storedPayments(tenant, { ...known, id }, sent.billPayment),
  })
  checkBill(tenant, bill, c.req.query('ignoreError') === 'true', sent.receivableAmount)
  return storeBill(tenant, bill)
}
