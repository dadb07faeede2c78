import type { Tenant } from '../system/tenants'
import type { StoredBill } from './store'
import type { Bill, Line } from '@/api/bill'
import { newId } from '../kit/make'
import { goodsOf } from '../master/goods'
import { unitText } from '../master/units'

/** Lines under new ids; gifts still know the line that they belong to. */
export function underNewIds(lines: Line[]): Line[] {
  const ids = new Map(lines.map(({ id }) => [id, newId()]))
  return lines.map(line => ({ ...line, id: ids.get(line.id)!, parentId: line.parentId && ids.get(line.parentId) }))
}

const negated = (amount: number | string = 0) => -Number(amount) || 0

const signed = ['quantity', 'unitQuantity', 'originalAmount', 'unitAmount', 'saleAmount', 'discountAmount', 'costAmount', 'unitCostAmount', 'grossProfitAmount', 'subsidyAmount'] as const

/** A bill with all amounts the other way round. */
export function reversalOf<B extends Bill | StoredBill>(tenant: Tenant, bill: B, header: Partial<Bill> & Pick<Bill, 'id'>): B {
  return {
    ...bill,
    ...header,
    remarks: `红冲【${bill.billNo}】`,
    eraseOddAmount: negated(bill.eraseOddAmount),
    billDetail: underNewIds(bill.billDetail).map(line => ({
      ...line,
      ...Object.fromEntries(signed.filter(field => line[field]).map(field => [field, negated(line[field])])),
      unitAssist: unitText(negated(line.quantity), goodsOf(tenant).find(line.goodsId).unitList),
      billManufactureDate: line.billManufactureDate?.map(batch => ({ ...batch, quantity: negated(batch.quantity) })),
    })),
    billAssist: bill.billAssist?.map(fee => ({ ...fee, costAmount: negated(fee.costAmount) })),
    billPayment: bill.billPayment?.map(({ acctAttr, payStatus, payStatusName, payOrderId, ...payment }) => ({
      ...payment,
      id: newId(),
      billId: header.id,
      paymentAmount: negated(payment.paymentAmount),
    })),
  }
}
