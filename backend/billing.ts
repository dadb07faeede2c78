import type { Context } from 'hono'
import type { StoredBill } from './data/bills'
import type { Tenant } from './data/tenants'
import type { Stage } from './saleChecks'
import type { Session } from './session'
import type { Bill, Line, WantedLine } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import dayjs from 'dayjs'
import { CATS } from '../src/common/config/bills'
import { APPROVED, billsOf, DRAFT, EFFECTIVE, lastSale, SALE_SIDE, SAVED, withFigures } from './data/bills'
import { customersOf } from './data/customers'
import { withNames } from './data/headers'
import { goodsLine, purchaseLine, saleLine } from './data/lines'
import { belongingTo, newId } from './data/make'
import { employeesOf } from './data/staff'
import { Refusal } from './envelope'
import { shownLine } from './lineView'
import { checkSale, moveStock } from './saleChecks'
import { rightsOf } from './session'

const numbered = belongingTo<Tenant, { count: number }>(() => ({ count: 0 }))

const prefixes: Record<string, string> = { sale: 'XS', sale_return: 'XT', sale_order: 'DD', purchase: 'CG', purchase_return: 'CT' }

/** A bill that exists only in the app until it is saved. */
export function newBill({ var: { tenant, member } }: Context<Session>, { id: billCatId, code }: BillCat): Bill {
  const now = dayjs().format('YYYY-MM-DD HH:mm:ss')
  const employee = employeesOf(tenant).rows.find(({ name }) => name === member.user.name)
  const number = String(++numbered(tenant).count).padStart(4, '0')
  return withFigures(withNames(tenant, {
    id: newId(),
    billNo: `${prefixes[code] ?? 'DJ'}${dayjs().format('YYYYMMDDHHmm')}${number}`,
    billCatId,
    billState: DRAFT,
    businessTime: now,
    createTime: now,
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

/** A line of any kind of bill, priced for the customer or by the purchase prices. */
export function lineFor({ var: { tenant } }: Context<Session>, billCatId: number, partyId: string | undefined, wanted: WantedLine): Line {
  if ([...SALE_SIDE, CATS.SALE_ORDER.id].includes(billCatId) && partyId)
    return saleLine(tenant, customersOf(tenant).find(partyId), wanted, lastSale(tenant, partyId, wanted.goodsId))
  return PURCHASE_SIDE.includes(billCatId) ? purchaseLine(tenant, wanted) : goodsLine(tenant, wanted)
}

/** The app sends ids and what was typed; names and the rest of the lines are filled in. */
function fillIn(c: Context<Session>, bill: StoredBill): StoredBill {
  const filled = withNames(c.var.tenant, bill)
  const billDetail = bill.billDetail.map(({ goodsDetail, ...line }) => ({ ...lineFor(c, bill.billCatId, bill.customerId, line), ...line }))
  return withFigures({ ...filled, billDetail })
}

/** The state that a bill has after it was saved by an action. */
const states: Record<string, number> = { 20: SAVED, 42: EFFECTIVE, 50: APPROVED, 94: EFFECTIVE }

const stages: Record<number, Stage> = { [SAVED]: 'save', [APPROVED]: 'approve', [EFFECTIVE]: 'effect' }

/** Puts a bill in its place, and the stock where it then is. */
export function storeBill(tenant: Tenant, bill: StoredBill): StoredBill {
  const bills = billsOf(tenant)
  const known = bills.rows.find(({ id }) => id === bill.id)
  const before = known && { ...known }
  const saved = bills.save(bill)
  moveStock(tenant, before, saved)
  return saved
}

/** Checks whether a bill may change its state, and changes it. */
export function advanceBill(tenant: Tenant, bill: StoredBill, changes: Partial<Bill>, ignoreError: boolean): StoredBill {
  const changed = withFigures({ ...bill, ...changes })
  if (changes.billState === EFFECTIVE || (changes.billState === APPROVED && bill.billState === SAVED))
    checkSale(tenant, changed, stages[changes.billState], ignoreError)
  return storeBill(tenant, changed)
}

/** Saving a known bill changes it: however often an answer gets lost, there is one bill. */
export function saveBill(c: Context<Session>, { id: billCatId }: BillCat, sent: Partial<Bill>, actionKind = '20'): StoredBill {
  const bills = billsOf(c.var.tenant)
  const known = bills.rows.find(({ id }) => id === sent.id)
  if (billCatId === CATS.SALE.id && !rightsOf(c.var.member).includes('bill:sale:save'))
    throw new Refusal('您没有该操作的权限', '4304')
  if (known?.lockId && known.lockId !== sent.lockId)
    throw new Refusal('单据正在配送结算，暂时不能修改')
  if (known && known.billState !== SAVED && known.billState !== APPROVED)
    throw new Refusal('单据已生效或已作废，不能修改')
  if (!sent.billDetail?.length)
    throw new Refusal('请先选择商品')
  const bill = fillIn(c, {
    createTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    openAmount: 0,
    ...known,
    ...sent,
    id: sent.id || newId(),
    billCatId,
    billState: states[actionKind] ?? known?.billState ?? SAVED,
    billDetail: sent.billDetail,
    billPayment: withIds(sent.billPayment),
  })
  checkSale(c.var.tenant, bill, stages[bill.billState] ?? 'save', c.req.query('ignoreError') === 'true', sent.receivableAmount)
  return storeBill(c.var.tenant, bill)
}

export function withIds<Row extends { id?: string }>(rows: Row[] = []): (Row & { id: string })[] {
  return rows.map(row => ({ ...row, id: row.id || newId() }))
}

/** With the records of its goods, as the pages of a bill need it. */
export function shownBill(c: Context<Session>, bill: Bill): Bill {
  const customer = customersOf(c.var.tenant).rows.find(({ id }) => id === bill.customerId)
  return { ...bill, billDetail: bill.billDetail.map(line => shownLine(c, line, customer)) }
}
