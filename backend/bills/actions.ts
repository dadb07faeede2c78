import type { Context } from 'hono'
import type { Finding } from '../kit/envelope'
import type { Session } from '../system/session'
import type { StoredBill } from './store'
import type { BillKey, Payment } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { CATS } from '../../src/common/config/bills'
import { finding } from '../kit/envelope'
import { newId } from '../kit/make'
import { ACTION, objectionTo, requireGrant } from './grants'
import { checkPayments } from './paymentChecks'
import { storedPayments } from './payments'
import { reversalOf, underNewIds } from './reversal'
import { businessTimeOf, checkBill, newBill, newNumber, now, storeBill } from './save'
import { APPROVED, billsOf, CANCELLED, EFFECTIVE, REVERSAL, REVERSED, SAVED, withFigures } from './store'

interface BillAction {
  code: number
  name: string
  changes: Pick<Partial<StoredBill>, 'billState' | 'verifyState'>
}

/** By the end of their path. */
const billActions: Record<string, BillAction> = {
  approve: { code: ACTION.approve, name: '审核', changes: { billState: APPROVED } },
  unapprove: { code: ACTION.unapprove, name: '取消审核', changes: { billState: SAVED } },
  active: { code: ACTION.active, name: '生效', changes: { billState: EFFECTIVE } },
  inactive: { code: ACTION.inactive, name: '取消生效', changes: { billState: SAVED } },
  cancel: { code: ACTION.cancel, name: '作废', changes: { billState: CANCELLED } },
  red: { code: ACTION.reverse, name: '红冲', changes: { billState: REVERSED } },
  verify: { code: ACTION.verify, name: '对单确认', changes: { verifyState: 1 } },
  unverify: { code: ACTION.verify, name: '取消对单', changes: { verifyState: 0 } },
}

/** Steps towards the effect of a bill are checked, steps back aren't. */
const checked = [ACTION.approve, ACTION.active] as number[]

/** Does the same to each bill that allows it. */
export function actOn(c: Context<Session>, cat: BillCat, path: string, keys: BillKey[]): Finding[] {
  const { code, name, changes } = billActions[path]
  const { tenant } = c.var
  const bills = billsOf(tenant)
  return keys.map(({ billId, businessTime, needUpdateBusinessTime }) => {
    const bill = bills.find(billId, bill => bill.billCatId === cat.id ? bill : undefined)
    const objection = objectionTo(c.var, bill, code)
    if (objection)
      return finding(objection, { title: name, blocks: true })
    const changed = withFigures({ ...bill, ...changes })
    if (needUpdateBusinessTime)
      changed.businessTime = businessTimeOf(tenant, { ...changed, businessTime })
    if (checked.includes(code))
      checkBill(tenant, changed, c.req.query('ignoreError') === 'true')
    storeBill(tenant, changed)
    // It moves nothing itself: the bill that it takes back counts no longer.
    if (path === 'red') {
      const header = { id: newId(), billNo: newNumber(tenant, cat.code), billState: REVERSAL, createTime: now(), businessTime: now() }
      bills.save(withFigures(reversalOf(tenant, changed, header)))
    }
    return { handleFlag: true, handleMsg: `${name}成功`, handleTitle: name, isBlockEx: false }
  })
}

/** A new bill for the same customer with the same goods. It has no part in what became of the other one. */
export function copyOf(c: Context<Session>, cat: BillCat, billId: string): StoredBill {
  const { billDetail, customerId, customerName, supplierId, supplierName, isOffer, address, contacter, phone, ...bill }
    = billsOf(c.var.tenant).find(billId, bill => bill.billCatId === cat.id ? bill : undefined)
  const { warehouseId, warehouseName, handledBy, handledName, departmentId, departmentName, deliveryMethod, deliveryMethodName } = bill
  const lines = underNewIds(billDetail).map(({
    busiOrderGoodsId,
    billRelationId,
    billRelationNo,
    dataSourceId,
    dataSourceType,
    returnedQuantity,
    returnedAmount,
    isReturn,
    parentId1,
    manufactureDate,
    billManufactureDate,
    priceType,
    ...line
    // A price that was agreed for the other bill is only a price here.
  }) => busiOrderGoodsId || dataSourceId ? { ...line, priceSource: '手工录入' } : line)
  return withFigures({
    ...newBill(c, cat),
    ...{ customerId, customerName, supplierId, supplierName, isOffer, address, contacter, phone },
    ...{ warehouseId, warehouseName, handledBy, handledName, departmentId, departmentName, deliveryMethod, deliveryMethodName },
    billDetail: lines,
  })
}

/** Changes how a bill is paid, and lets it take effect if that is wanted too. */
export function settle(c: Context<Session>, kind: number, { billId, businessTime, eraseOddAmount, billPayment, needUpdateBusinessTime }: Payment): StoredBill {
  const { tenant } = c.var
  const bill = billsOf(tenant).find(billId, bill => bill.billCatId === CATS.SALE.id ? bill : undefined)
  // Who may let a bill take effect may have its payments saved before.
  requireGrant(c.var, bill, kind === ACTION.save && bill.billState !== SAVED ? ACTION.active : kind)
  const settled = withFigures({
    ...bill,
    eraseOddAmount: eraseOddAmount || 0,
    billPayment: storedPayments(tenant, bill, billPayment),
    billState: kind === ACTION.active ? EFFECTIVE : bill.billState,
    updateTime: now(),
  })
  if (needUpdateBusinessTime)
    settled.businessTime = businessTimeOf(tenant, { ...settled, businessTime })
  if (kind === ACTION.active)
    checkBill(tenant, settled, c.req.query('ignoreError') === 'true')
  else
    checkPayments(tenant, settled, bill)
  return storeBill(tenant, settled)
}
