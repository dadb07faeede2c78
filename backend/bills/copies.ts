import type { Tenant } from '../system/tenants'
import type { StoredBill } from './billType'
import type { Line } from '@/api/bill'
import { pick } from 'es-toolkit'
import { newId } from '../kit/make'
import { goodsOf } from '../master/goods'
import { unitText } from '../master/units'

/** Lines under new ids; gifts still know the line that they belong to. */
export function underNewIds(lines: Line[]): Line[] {
  const ids = new Map(lines.map(({ id }) => [id, newId()]))
  return lines.map(line => ({ ...line, id: ids.get(line.id)!, parentId: line.parentId && ids.get(line.parentId) }))
}

const COPIED = ['customerId', 'supplierId', 'isOffer', 'address', 'contacter', 'phone', 'warehouseId', 'handledBy', 'departmentId', 'deliveryMethod'] as const

/** The same party and the same goods, free of the documents that they came from. */
export function copiedGoods(bill: StoredBill): Partial<StoredBill> {
  const billDetail = underNewIds(bill.billDetail).map(({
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
    // A price that came from an order or another document counts as typed by hand on the copy.
  }) => busiOrderGoodsId || dataSourceId ? { ...line, priceSource: '手工录入' } : line)
  return { ...pick(bill, COPIED), billDetail }
}

export const negated = (amount: number | string = 0) => -Number(amount) || 0

const SIGNED = [
  'quantity',
  'unitQuantity',
  'originalAmount',
  'unitAmount',
  'saleAmount',
  'purchaseAmount',
  'rebateAmount',
  'discountAmount',
  'costAmount',
  'unitCostAmount',
  'grossProfitAmount',
  'subsidyAmount',
] as const

/** Goods, fees and payments the other way round. */
export function reversedGoods(bill: StoredBill, tenant: Tenant): Partial<StoredBill> {
  return {
    eraseOddAmount: negated(bill.eraseOddAmount),
    billDetail: underNewIds(bill.billDetail).map(line => ({
      ...line,
      ...Object.fromEntries(SIGNED.filter(field => line[field]).map(field => [field, negated(line[field])])),
      unitAssist: unitText(negated(line.quantity), goodsOf(tenant).find(line.goodsId).unitList),
      billManufactureDate: line.billManufactureDate?.map(batch => ({ ...batch, quantity: negated(batch.quantity) })),
    })),
    billAssist: bill.billAssist?.map(fee => ({ ...fee, costAmount: negated(fee.costAmount) })),
    billPayment: bill.billPayment?.map(({ acctAttr, payStatus, payStatusName, payOrderId, ...payment }) =>
      ({ ...payment, id: newId(), paymentAmount: negated(payment.paymentAmount) })),
  }
}
