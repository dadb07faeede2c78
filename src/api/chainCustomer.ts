import type { Customer, CustomerFilter } from './customer'
import type { RecordFilter, Trail } from './lists'
import type { Finding, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** A customer that stands for its stores, which are customers themselves. */
export interface ChainCustomer extends Trail {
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

  /** 0 cash, 1 within `accountingPeriodDays`, 2 monthly, on the two days of the month. */
  settlementMethod?: number
  settlementMethodChs?: string
  accountingPeriodDays?: string
  reconciliationDate?: string
  paymentDate?: string
  remarks?: string
  bankOfDeposit?: string
  titleOfAccount?: string
  bankAccount?: string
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

type Named = Pick<Customer, 'id' | 'name'>

/** The id of a new chain, and the number that the server proposes. */
export function gtCode() {
  return request<Pick<ChainCustomer, 'id' | 'code'>>({ url: 'customer/linkage/create' })
}

export function getDetail(id: string) {
  return request<ChainCustomer>({ url: 'customer/linkage/queryById', data: { id } })
}

/** Saves a new chain or a changed one. */
export function addInfo(chain: Partial<ChainCustomer>) {
  return request({ url: 'customer/linkage/save', method: 'POST', data: chain })
}

export function deleteChainCustomersList(chains: Named[]) {
  return request<Finding[] | null>({ url: 'customer/delete', method: 'POST', data: chains })
}

export function queryStoreList(chain: { chainCustomerId: string }) {
  return request<{ id: string }[] | null>({ url: 'customer/linkage/chainstore/list', method: 'POST', data: chain })
}

export function addStoreList(stores: { chainCustomerId: string, ids: Named[] }) {
  return request<Finding[] | null>({ url: 'customer/linkage/chainstore/batch/save', method: 'POST', data: stores })
}

/** Takes stores out of their chain. They stay customers. */
export function deleteStoreList(stores: Named[]) {
  return request<Finding[] | null>({ url: 'customer/linkage/delete', method: 'POST', data: stores })
}
