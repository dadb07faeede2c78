import type { CompletionQuery, Payment, SaleBillFilter } from './bill'
import type { Line } from './billModel'
import type { SaleOrderFilter, SaleOrderRow } from './saleSources'
import type { Page, PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { savePaymentOf } from './bill'

// The requests for sale orders, besides those that every type of bill has.

type OrderListFilter = Omit<SaleBillFilter, 'state'> & Omit<SaleOrderFilter, 'state'> & Pick<SaleBillFilter, 'state'>

export interface ListedOrder extends SaleOrderRow {
  /** How much has been shipped, and how much paid in advance, such as "35.5%". */
  shippingAmountProcess?: string
  receivabledAmountProcess?: string
}

export interface OrderPage extends Page<ListedOrder> {
  aggregate?: { unitAmount?: number }
}

export interface OrderTotals {
  billStateAggr?: { billState: number, billStateName: string, billStateCount: number, billStateAmount: number }[]
}

export function getList(query: PageQuery<OrderListFilter>) {
  return request<OrderPage>({ url: 'bill/sale/order/list/page', method: 'POST', data: query })
}

export function getListAggr(filter: OrderListFilter) {
  return request<OrderTotals | null>({ url: 'bill/sale/order/appAggr', method: 'POST', data: filter })
}

/** Resolves with lines for other goods that belong to those in the query, often none. */
export function getRelationGoodsComplete(query: CompletionQuery) {
  return request<Line[]>({ url: 'bill/sale/order/associated/goods/auto/complete', method: 'POST', data: query })
}

export function savePayment(payment: Payment, tradeActionKind = 102, ignoreError = false) {
  return savePaymentOf(CATS.SALE_ORDER, { ...payment, needUpdateBusinessTime: true }, tradeActionKind, ignoreError)
}
