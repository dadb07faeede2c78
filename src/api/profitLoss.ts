import type { Num } from './bill'
import type { StockBill } from './stockModel'
import type { Page, PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { actionOf } from './bill'
import { listed } from './billModel'

/** Books the gains, or a part of the losses. `otherCompanyId` and `otherCompanyid` are both the server's own spellings. */
export interface FinanceEntry {
  id?: string
  /** 2 the gains, 0 the losses that the company itself bears, 1 those that another company bears. */
  financeType: number
  financeAmount: Num | null
  incomeExpenditureCode: Num | null
  incomeExpenditureName?: string
  otherCompanyId?: null
  otherCompanyid?: string
  otherCompanyName?: string
  accountingPeriodDays: Num | null
  otherCompanylist: never[]
}

/** A line with a quantity above 0 is a gain, one below 0 a loss. */
export interface ProfitLossBill extends StockBill {
  unitAmount?: number
  isWarehouseMulti?: boolean
  isValidBatch?: boolean
  gainLossFinance?: FinanceEntry[]
}

export interface StateSum {
  billState: number
  /** True for the gains. */
  profitLossStatus: boolean
  billStateCount: number
  billStateAmount: number
}

export interface ProfitLossPage extends Page<ProfitLossBill> {
  aggregate?: { unitAmount?: number, billStateAggr?: StateSum[] }
}

const BASE = CATS.INVENTORY_PROFIT_LOSS.baseUrl

/** New bills and the rows of a list may come without an `id`: it is the same as their `billId`. */
const named = (bill: ProfitLossBill) => bill && { ...bill, id: bill.id ?? bill.billId! }

export function create() {
  return request<ProfitLossBill>({ url: `${BASE}/create`, method: 'POST' }).then(bill => listed(named(bill)))
}

export async function getList(query: PageQuery<object>) {
  const page = await request<ProfitLossPage>({ url: `${BASE}/list/page`, method: 'POST', data: query })
  return page && { ...page, records: (page.records ?? []).map(named) }
}

export const doAction = actionOf(CATS.INVENTORY_PROFIT_LOSS)

export function getDetail(id: string) {
  return request<ProfitLossBill>({ url: `${BASE}/detail/byid`, data: { id, isQueryGoodsAll: true } }).then(listed)
}

export function save(bill: ProfitLossBill, tradeActionKind = 20, ignoreError = false) {
  return request<ProfitLossBill>({ url: `${BASE}/save?tradeActionKind=${tradeActionKind}&ignoreError=${ignoreError}`, method: 'POST', data: bill })
}

/** The differences between a count and the stock in the books, as a bill with the count's id. */
export function compaerQuery(billId: string) {
  return request<ProfitLossBill>({ url: '/bill/inventory/query/compare/result', data: { billId } }).then(listed)
}

/** Like `compaerQuery`, but the server first reads book stock and costs anew. */
export function stockRefresh(billId: string) {
  return request<ProfitLossBill>({ url: '/bill/inventory/stock/costprice/refresh', data: { billId } }).then(listed)
}
