import type { Context } from 'hono'
import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { StoredBill } from './billType'
import type { Line, Payment, WantedLine } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import dayjs from 'dayjs'
import { now } from '../kit/dates'
import { Refusal } from '../kit/envelope'
import { belongingTo, newId } from '../kit/make'
import { ownEmployee } from '../master/staff'
import { setupOf } from '../system/setup'
import { checkBill } from './checks'
import { actionOf, requireGrant } from './grants'
import { goodsLine } from './lines'
import { storedPayments } from './payments'
import { typeOf } from './registry'
import { DRAFT, EFFECTIVE, SAVED } from './states'
import { billsOf, book, knownBill, workedOut } from './store'
import { ACTION } from './usualActions'

const FROM_APP = 25

const numbered = belongingTo<Tenant, { count: number }>(() => ({ count: 0 }))

export function newNumber(tenant: Tenant, billCatId: number): string {
  return `${typeOf(billCatId).prefix}${dayjs().format('YYYYMMDDHHmm')}${String(++numbered(tenant).count).padStart(4, '0')}`
}

export const ignoresWarnings = (c: Context) => c.req.query('ignoreError') === 'true'

/** A bill that exists only in the app until it is saved. */
export function newBill(c: Context<Session>, { id: billCatId }: BillCat): StoredBill {
  const { tenant, member } = c.var
  const employee = ownEmployee(member)
  return workedOut(tenant, {
    id: newId(),
    billNo: newNumber(tenant, billCatId),
    billCatId,
    billState: DRAFT,
    businessTime: now(),
    createTime: now(),
    handledBy: employee?.id,
    departmentId: employee?.departmentId,
    warehouseId: employee?.defaultWarehouseId,
    dataSourceType: FROM_APP,
    eraseOddAmount: 0,
    billAssist: [],
    billPayment: [],
    ...typeOf(billCatId).start?.(c.var),
  })
}

/** A line for a bill of any type, priced as that type does it. */
export function lineFor({ var: { tenant } }: Context<Session>, billCatId: number, partyId: string | undefined, wanted: WantedLine): Line {
  const { line = goodsLine } = typeOf(billCatId)
  return line(tenant, wanted, partyId)
}

/** The app sends ids and what was typed; the rest of the lines is filled in. */
function filledLines(c: Context<Session>, { billCatId, customerId, supplierId, billDetail = [] }: Partial<StoredBill> & { billCatId: number }): Line[] {
  if (!typeOf(billCatId).line)
    return billDetail
  return billDetail.map(({ goodsDetail, ...line }) => ({ ...lineFor(c, billCatId, customerId ?? supplierId, line), ...line }))
}

/** Without a business time a bill takes the time of its saving or of its coming into effect, as the tenant has chosen. */
export function businessTimeOf(tenant: Tenant, { businessTime, billState, updateTime }: Partial<StoredBill>): string {
  if (businessTime)
    return businessTime
  if (setupOf(tenant).salingBusinessTimeType === 0)
    return updateTime ?? now()
  return billState === EFFECTIVE ? now() : ''
}

function requireSavable(c: Context<Session>, bill: StoredBill, sent: Partial<StoredBill>, kind: number): void {
  // A save with the bill's own `lockId` comes from the delivery that holds it: there the bill can be changed as if it were only saved.
  const isHeld = bill.lockId && bill.lockId === sent.lockId
  requireGrant(c.var, isHeld ? { ...bill, lockId: undefined, billState: SAVED } : bill, kind)
  if (typeOf(bill.billCatId).states[bill.billState] === 'counts' && kind !== ACTION.inactive)
    throw new Refusal('单据已生效，不能修改')
}

/** Saving a known bill changes it: however often an answer gets lost, there is one bill. */
export function saveBill(c: Context<Session>, cat: BillCat, { reverses, ...sent }: Partial<StoredBill>, kind: number = ACTION.save): StoredBill {
  const { tenant } = c.var
  const known = knownBill(tenant, sent.id)
  if (known && known.billCatId !== cat.id)
    throw new Refusal('单据类型不符')
  const id = sent.id || newId()
  const before = known ?? { billDetail: [], ...sent, id, billCatId: cat.id, billState: DRAFT, lockId: undefined }
  requireSavable(c, before, sent, kind)
  const billNo = sent.billNo || known?.billNo || newNumber(tenant, cat.id)
  if (billsOf(tenant).rows.some(bill => bill !== known && bill.billNo === billNo))
    throw new Refusal(`单据编号【${billNo}】已存在`)
  const header = { ...known, ...sent, id, billNo, billCatId: cat.id, createTime: known?.createTime ?? now(), billState: SAVED, ...actionOf(before, kind)?.changes }
  const bill = workedOut(tenant, {
    ...header,
    businessTime: businessTimeOf(tenant, { businessTime: header.businessTime, billState: header.billState }),
    updateTime: now(),
    billDetail: filledLines(c, { ...header, billDetail: sent.billDetail }),
    billPayment: storedPayments(tenant, { ...known, id }, sent.billPayment),
  })
  checkBill(tenant, bill, { ignoreError: ignoresWarnings(c), sent })
  return book(tenant, bill)
}

/** Changes how a bill is paid, and lets it take effect if that is wanted too. */
export function settle(c: Context<Session>, kind: number, { billId, businessTime, eraseOddAmount, billPayment, needUpdateBusinessTime }: Payment): StoredBill {
  const { tenant } = c.var
  const bill = billsOf(tenant).find(billId)
  // An approved bill can't be saved any more, but its payments can, by a user who may let it take effect.
  requireGrant(c.var, bill, kind === ACTION.save && bill.billState !== SAVED ? ACTION.active : kind)
  const takesEffect = actionOf(bill, kind)?.changes?.billState === EFFECTIVE
  const settled = workedOut(tenant, {
    ...bill,
    eraseOddAmount: eraseOddAmount || 0,
    billPayment: storedPayments(tenant, bill, billPayment),
    billState: takesEffect ? EFFECTIVE : bill.billState,
    updateTime: now(),
  })
  if (needUpdateBusinessTime)
    settled.businessTime = businessTimeOf(tenant, { ...settled, businessTime })
  checkBill(tenant, settled, { ignoreError: ignoresWarnings(c), onlyPayments: !takesEffect })
  return book(tenant, settled)
}
