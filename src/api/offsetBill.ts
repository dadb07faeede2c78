import { request } from '@/common/utils/request'

export interface OffsetQuery {
  /** The bill that is being settled. */
  billId: string
  billCatEnum: number
  comegoId: string
  comegoName?: string
  /** 1 customer, 2 supplier, 3 other company. */
  comegoType: number | string
  /** 1 other receivables, 2 payables, 3 other payables, 4 market expenses, 5 supplier rebates. */
  offsetKind: number
  isChooseOther?: boolean
  keywords?: string
  dateRangeKind?: string
  beginTime?: string
  endTime?: string
  /** The server spreads `assignAmount` over the bills. */
  isAutomaticAssign?: boolean
  /** "1" by date, "2" negative bills first, "3" positive ones first. */
  automaticAssignOrder?: string
  assignAmount?: string
}

/** An open bill whose balance can pay a part of another. */
export interface OffsetRow {
  /** Id of the entry in the accounts; the bill has an id of its own. */
  recepayableId: string
  billId: string
  billNo: string
  businessTime: string
  lockAmount: number
  offsetAbleAmount: number
  offsetAmount?: number
  summary?: string
}

export function getOffsetBillList(query: OffsetQuery) {
  return request<OffsetRow[] | null>({ url: 'bill/fee/expense/query/offset/bill', method: 'POST', data: query })
}
