import type { Choice } from './choices'
import type { CustomerTraits } from '@/api/visit'
import type { HandOver } from '@/composables/useHandOver'
import { idsOf } from '@/common/utils/ids'

/** What the visit list and the customer map narrow customers down by. */
export interface Traits {
  customerArea: Choice[]
  route: Choice[]
  customerType: Choice[]
  customerLevel: Choice[]
  flatCable: Choice<number>[]
}

export interface MapTraits extends Traits {
  employee: Choice[]
}

export const LIST_FILTER: HandOver<Traits> = {
  page: '/pages/visit/customer/filter',
  key: '_customerVisitFilterData',
  event: 'customerVisitFilterBack',
}

export const MAP_FILTER: HandOver<MapTraits | undefined, MapTraits> = {
  page: '/pages/visit/map/customerMap/screen',
  key: 'CacheCustomerMapQuery',
  event: 'CustomerFilterBack',
  cleared: 'searchClear',
}

export function noTraits(): Traits {
  return { customerArea: [], route: [], customerType: [], customerLevel: [], flatCable: [] }
}

export function traitsQuery({ customerArea, route, customerType, customerLevel, flatCable }: Traits): CustomerTraits {
  return {
    customerType: idsOf(customerType),
    customerLevel: idsOf(customerLevel),
    visitRouteIds: idsOf(route),
    customerAreaIds: idsOf(customerArea),
    flatCable: idsOf(flatCable),
  }
}
