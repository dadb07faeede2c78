import type { Num, PaymentLine } from './bill'
import type { OpenBill } from './moneyModel'
import type { Order } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export { getUUID as getAddId } from '@/common/utils/index'

export interface BatchBill extends OpenBill {
  /** Who is to handle its receipt. */
  handledBy?: string
  handledName?: string
  isPossibleRecepayment?: boolean
  /** Tells the user why no money can be received for the bill, or that it can. */
  tipMsg?: string
}

export interface BatchBillQuery {
  recepayableType: false
  /** The answer has one entry for each number, even if there is no such bill. */
  billNos?: string[]
  billCatIds?: Num[]
  keywords?: string
  dateType?: string
  dateRangeKind?: string
  beginTime?: string
  endTime?: string
  customerIds?: string[]
  handledIds?: string[]
  departmentIds?: string[]
  writeoffAbleBeginAmount?: Num
  writeoffAbleEndAmount?: Num
  billSettleModes?: string[]
  isNotViewBalanceZero?: boolean
  orders?: Order[]
}

export function getBatchRecepaymentBill(query: BatchBillQuery) {
  return request<BatchBill[] | null>({ url: 'bill/sale/query/batch/recepayment/bill', method: 'POST', data: query })
}

export interface BatchReceipt {
  id: string
  isActive: boolean
  billCatEnum: number
  recepayableBills: (Partial<BatchBill> & { handledId?: string })[]
  payment: PaymentLine
}

export interface BatchResult {
  handleFlag: boolean
  /** Names the receipts that were made. */
  handleMsg?: string
  /** Why the batch was refused. */
  data?: { handleMsg: string }[]
}

/** The server makes one receipt for each customer and handler. */
export function receiptBatchRecepayment(batch: BatchReceipt) {
  return request<BatchResult>({ url: 'bill/receipt/batch/recepayment', method: 'POST', data: batch })
}
