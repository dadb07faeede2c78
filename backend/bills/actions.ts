import type { Context } from 'hono'
import type { Finding } from '../kit/envelope'
import type { Session } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { StoredBill } from './billType'
import type { BillKey } from '@/api/bill'
import { now } from '../kit/dates'
import { finding } from '../kit/envelope'
import { newId } from '../kit/make'
import { checkBill } from './checks'
import { objectionTo, requireGrant } from './grants'
import { typeOf } from './registry'
import { businessTimeOf, ignoresWarnings, newBill, newNumber } from './save'
import { REVERSAL, REVERSED } from './states'
import { billsOf, book, workedOut } from './store'
import { ACTION } from './usualActions'

/** The bill that counts against a reversed one. */
export function reversalOf(tenant: Tenant, bill: StoredBill, header: Partial<StoredBill> & Pick<StoredBill, 'id'>): StoredBill {
  const reversal = { ...bill, ...typeOf(bill.billCatId).reverse?.(bill, tenant), remarks: `红冲【${bill.billNo}】`, billState: REVERSAL, reverses: bill.id, ...header }
  return { ...reversal, billPayment: reversal.billPayment?.map(payment => ({ ...payment, billId: header.id })) }
}

/** Does one action to each bill that allows it. The bill's own type counts, not that of the path: returns come under the path of the sales. */
export function actOn(c: Context<Session>, path: string, keys: BillKey[]): Finding[] {
  const { tenant } = c.var
  return keys.map(({ billId, businessTime, needUpdateBusinessTime }) => {
    const bill = billsOf(tenant).find(billId)
    const action = typeOf(bill.billCatId).actions[path]
    if (!action?.changes)
      return finding(`【${bill.billNo}】不能如此操作`, { blocks: true })
    const { code, name, changes, isChecked } = action
    const objection = objectionTo(c.var, bill, code)
    if (objection)
      return finding(objection, { title: name, blocks: true })
    const changed = workedOut(tenant, { ...bill, ...changes })
    if (needUpdateBusinessTime)
      changed.businessTime = businessTimeOf(tenant, { ...changed, businessTime })
    if (isChecked)
      checkBill(tenant, changed, { ignoreError: ignoresWarnings(c) })
    book(tenant, changed)
    if (changes.billState === REVERSED)
      book(tenant, reversalOf(tenant, changed, { id: newId(), billNo: newNumber(tenant, bill.billCatId), createTime: now(), businessTime: now() }))
    return { handleFlag: true, handleMsg: `${name}成功`, handleTitle: name, isBlockEx: false }
  })
}

/** A new bill with the content of a stored one, and nothing of its history. */
export function copyOf(c: Context<Session>, billId: string): StoredBill {
  const bill = billsOf(c.var.tenant).find(billId)
  requireGrant(c.var, bill, ACTION.copy)
  const { cat, copy } = typeOf(bill.billCatId)
  return workedOut(c.var.tenant, { ...newBill(c, cat), ...copy?.(bill) })
}
