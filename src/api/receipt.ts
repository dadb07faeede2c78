import type { BalanceQuery, Num } from './bill'
import type { Receipt, ReceiptRow, WriteoffRow } from './moneyModel'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { balanceOf } from './bill'
import { moneyRequests } from './moneyRequests'

export const { getByid, create, save, getList, doAction } = moneyRequests<Receipt, ReceiptRow>('bill/receipt')

export interface WriteoffFilter {
  keywords?: string
  dateType?: string
  dateRangeKind?: string
  beginTime?: string
  endTime?: string
  isChooseOther?: boolean
  /** Leaves out the bills of which nothing can be received. */
  isNotViewBalanceZero?: boolean
  /** The server spreads `assignAmount` over the bills. Its answer may also have bills that got nothing. */
  isAutomaticAssign?: boolean
  /** "1" by date, "2" negative bills first, "3" positive ones first. */
  automaticAssignOrder?: string
  assignAmount?: Num
}

export interface WriteoffQuery extends WriteoffFilter {
  billId?: string
  comegoType: number
  comegoId?: string
  isReceipt: true
  finReceiptPaymentType?: Num
  billCatEnum: number
  isEnableViewOtherSalemanDebt: boolean
}

/** All open bills of a party at once. */
export function writeoffBill(query: WriteoffQuery) {
  return request<WriteoffRow[] | null>({ url: 'bill/receipt/query/writeoff/bill', method: 'POST', data: query })
}

export function getReceiptBalance(query: BalanceQuery) {
  return balanceOf(CATS.RECEIPT, query)
}
