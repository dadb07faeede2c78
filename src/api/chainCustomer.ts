import type { Customer, CustomerFilter } from './customer'
import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** A customer that stands for its stores, which are customers themselves. */
export interface ChainCustomer {
  id: string
  code: string
  name: string
  isStop: boolean
  contacter?: string
  phone?: string
  address?: string
  latitude?: number | string | null
  longitude?: number | string | null
  /** Metres from the position that the query carried. */
  distance?: number
  /** How many stores it has. */
  chainStoreNo: number
  /** What it and its stores owe. */
  arrearsAmount?: number
}

export interface ChainCustomerFilter extends RecordFilter {
  latitude?: string
  longitude?: string
}

export function getList(query: PageQuery<ChainCustomerFilter>) {
  return request<Page<ChainCustomer>>({ url: 'customer/linkage/listPage', method: 'POST', data: query })
}

/** The customers that could become stores of a chain. */
export function getCommonList(query: PageQuery<CustomerFilter>) {
  return request<Page<Customer>>({ url: 'customer/commonListPage', method: 'POST', data: query })
}
