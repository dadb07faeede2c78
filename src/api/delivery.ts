import type { RecordFilter } from './lists'
import { request } from '@/common/utils/request'

export interface DeliveryRoute {
  deliveryId: string
  name: string
}

export function getDeliveryRouteList(filter: RecordFilter = {}) {
  return request<DeliveryRoute[] | null>({ url: 'customer/delivery/route/list', method: 'POST', data: filter })
}
