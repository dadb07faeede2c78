import type { Bill } from '@/api/bill'
import type { SentFields } from '@/bills/lines/saveBody'
import { readyToSend } from '@/bills/kinds/buying/body'
import { getBillSaveModel } from '@/bills/lines/saveBody'

/* eslint-disable antfu/consistent-list-newline -- long lists of names read better in rows */
const IMPORTED: SentFields = {
  headerFields: [
    'id', 'supplierId', 'warehouseId', 'handledBy', 'departmentId', 'eraseOddAmount', 'payableAmount',
    'billNo', 'businessTime', 'remarks', 'attachments',
  ],
  lineFields: [
    'incomeExpenditureCode', 'belongToMonth', 'costAmount', 'costPrice', 'discountAmount', 'discountRate', 'goodsId', 'id',
    'originalAmount', 'originalPrice', 'purchaseAmount', 'quantity', 'rebateAmount', 'recordType', 'returnPriceDiffAmount',
    'returnReason', 'sortValue', 'unitAmount', 'unitAssist', 'unitConvert', 'unitName', 'unitPrice', 'unitPriceIsForward',
    'unitQuantity', 'unitType', 'warehouseId', 'remarks', 'manufactureDate', 'billManufactureDate',
  ],
}
/* eslint-enable antfu/consistent-list-newline */

/** What a save without a settlement sends. A return that was made from a purchase leaves out what it has merely copied from there. */
export function returnBody(bill: Bill, due: number): Bill {
  const whole = readyToSend(bill, due)
  return bill.isPurchase ? { ...getBillSaveModel(whole, IMPORTED), billPayment: [] } : whole
}
