import type { Num, PaymentLine } from './bill'
import type { AccountingEntry, CustomerBill, Delivery, DeliveryCustomer, DeliveryFilter, DeliveryKey, DeliveryLine, DeliveryLineQuery, DeliveryRow, DeliveryStats, DeliveryStatsInfo, SettleInfo } from './deliveryModel'
import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export type * from './deliveryModel'

export interface DeliveryRoute {
  deliveryId: string
  name: string
}

export function getDeliveryRouteList(filter: RecordFilter = {}) {
  return request<DeliveryRoute[] | null>({ url: 'customer/delivery/route/list', method: 'POST', data: filter })
}

/** How a bill of a delivery is paid. */
export interface DeliveryPayment {
  billId: string
  /** Id of the bill's entry in the delivery. */
  billDetailId: string
  scene: number
  eraseOddAmount?: Num
  billPayment: PaymentLine[]
}

export function saveDeliveryPaymentSettle(payment: DeliveryPayment) {
  return request({ url: 'bill/single/payment/settle', method: 'POST', data: payment })
}

function post<Answer = unknown>(url: string, data: object) {
  return request<Answer>({ url, method: 'POST', data })
}

export function getList(query: PageQuery<DeliveryFilter>) {
  return post<Page<DeliveryRow>>('bill/delivery/list/page', query)
}

export function getByid(data: { id: string }) {
  return request<Delivery | null>({ url: 'bill/delivery/detail/byid', data })
}

export function getDetailQuery(query: DeliveryLineQuery) {
  return post<DeliveryLine[] | null>('bill/delivery/detail/query', query)
}

export function deliveryGetStateById(billId: string) {
  return request<Num>({ url: 'bill/delivery/getStateById', data: { billId } })
}

export function deliveryDetailStats(billId: string) {
  return request<DeliveryStats | null>({ url: 'bill/delivery/detail/stats', data: { billId } })
}

export function deliveryDetailStatsInfo(billId: string) {
  return request<DeliveryStatsInfo | null>({ url: 'bill/delivery/detail/statsInfo', data: { billId } })
}

function stateAction(path: string) {
  return (deliveries: DeliveryKey[], issync = 1) => post(`bill/delivery/${path}?issync=${issync}`, deliveries)
}

export const deliveryDeparture = stateAction('departure')
export const deliveryUndeparture = stateAction('undeparture')
export const deliveryFinish = stateAction('finish')
export const deliveryUnfinish = stateAction('unfinish')

// The bills of a delivery that is on the road. `billId` is the id of the delivery, `billDetailId` that of a bill's entry in it.

export function singlePaymentDelivered(mark: { id: string, billId: string, isNotDelivered: boolean, scene: number }) {
  return post('bill/single/payment/delivered', mark)
}

export function singlePaymentCancelSettle(line: { billDetailId: string }) {
  return post('bill/single/payment/cancelSettle', line)
}

export function getDeliveryPaymentSettleinfo(line: { billId: string, billDetailId: string, scene: number }) {
  return post<SettleInfo | null>('bill/single/payment/settleinfo', line)
}

export interface FullFunding {
  billId: string
  billDetailIds: string[]
  /** 10 leaves the bills on account, 20 pays them into `fundAccountId`. */
  optType: 10 | 20
  fundAccountId: string
  scene: number
}

export function singlePaymentFullFunding(funding: FullFunding) {
  return post('bill/single/payment/fullFunding', funding)
}

export function singlePaymentCustomerDetail(billId: string) {
  return post<{ list?: DeliveryCustomer[], amount?: number } | null>('bill/single/payment/customer/detail', { billId })
}

export function singlePaymentListBill(of: { billId: string, customerId: string }) {
  return post<CustomerBill[] | null>('bill/single/payment/list/bill', of)
}

export function singlePaymentConfirmSettle(customers: DeliveryCustomer[]) {
  return post('bill/single/payment/confirmSettle?scene=45', customers)
}

export function deliveryAccountingDetail(data: { billId: string, fundAccountId?: string, acctAttr?: boolean }) {
  return request<AccountingEntry[] | null>({ url: 'bill/single/payment/accounting/detail', data })
}
