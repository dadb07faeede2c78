import type { Bill, Line } from '@/api/bill'
import { omit } from 'es-toolkit'
import { figure } from '../../lines/calculation'
import { withoutDebt } from '../../settlement/rules/debt'
import { PAYMENT_TYPE } from './constants'

/* eslint-disable antfu/consistent-list-newline -- long lists of names read better in rows */
export const HEADER_FIELDS: (keyof Bill)[] = [
  'id', 'billNo', 'businessTime', 'attachments', 'supplierId', 'address', 'contacter', 'phone', 'billPayment', 'supplierName',
  'belongToMonth', 'handledBy', 'rebateAmount', 'recordType', 'recordTypeName', 'departmentId', 'warehouseId', 'remarks',
  'receiverName', 'receiverTime', 'eraseOddAmount', 'ignoreError', 'payableAmount', 'dataSourceType', 'dataSourceId', 'busiType',
  'incomeExpenditureCode', 'saleBookingId', 'originalOrderNo', 'billAssist',
]

export const LINE_FIELDS: (keyof Line)[] = [
  'id', 'goodsId', 'unitPriceIsForward', 'unitQuantity', 'belongToMonth', 'unitAssist', 'billPayment', 'unitType', 'rebateAmount',
  'recordType', 'recordTypeName', 'receiverName', 'receiverTime', 'priceSource', 'originalPrice', 'originalAmount', 'unitAmount',
  'displayAmount', 'isSubsidy', 'subsidyAmount', 'supplierId', 'purchaseAmount', 'manufactureDate', 'remarks', 'warehouseId',
  'threePartyCode', 'discountRate', 'incomeExpenditureCode', 'autoDiscountRate', 'unitPrice', 'autoUnitPrice', 'discountAmount',
  'retailPrice', 'quantity', 'associatedFlag', 'returnReason', 'grossWeight', 'volume', 'addRecordBy', 'addRecordName',
  'addRecordTime', 'isRealZero', 'costPrice', 'costAmount', 'sortValue', 'unitName', 'unitConvert', 'parentId',
  'manufactureDateRemarks', 'billManufactureDate', 'returnedQuantity', 'returnedAmount', 'busiOrderGoodsId', 'priceType',
]
/* eslint-enable antfu/consistent-list-newline */

export const FREIGHT_FIELDS = ['freight', 'unloadGoodsCost', 'isShowFreightAlightingFeeShare', 'isOpenFreightAlightingFeeShare'] as const

/** Stands for no date on the lines of bills that were parked by earlier versions of the app. */
const OLDEST_FIRST = '先进先出'

/** The bill with all its fields, as the server takes it. `due` is what it comes to. */
export function readyToSend(bill: Bill, due: number): Bill {
  const ids = new Set(bill.billDetail.map(({ id }) => id))
  const sent = (line: Line): Line => ({
    ...omit(line, ['gift', 'goodsDetail', 'deal', 'source']),
    ...line.manufactureDate === OLDEST_FIRST && { manufactureDate: '' },
    // On bills from earlier versions of the app, a gift may belong to a line that was deleted.
    ...line.parentId && !ids.has(line.parentId) && { parentId: '' },
  })
  return {
    ...omit(bill, ['filledInAt']),
    eraseOddAmount: figure(bill.eraseOddAmount),
    payableAmount: due,
    billPayment: bill.billPayment ?? [],
    billDetail: bill.billDetail.map(sent),
  }
}

/** The bill without the payment line for the unpaid rest: the server may have one, but the app never sends it. */
export function withoutRest(bill: Bill): Bill {
  return { ...bill, billPayment: withoutDebt(bill.billPayment ?? [], { restCode: PAYMENT_TYPE.DEBTS }) }
}
