import type { Num, PaymentLine } from './bill'
import type { RecordFilter } from './lists'
import { request } from '@/common/utils/request'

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
  /** The bill's place in the delivery. */
  billDetailId: string
  scene: number
  eraseOddAmount?: Num
  billPayment: PaymentLine[]
}

export function saveDeliveryPaymentSettle(payment: DeliveryPayment) {
  return request({ url: 'bill/single/payment/settle', method: 'POST', data: payment })
}
