import type { ListOptions, RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export interface CustomerAddress {
  id: string
  address: string
  contacter?: string
  phone?: string
}

export interface Customer {
  id: string
  code: string
  name: string
  isStop: boolean
  customerAreaId: string
  customerAreaName: string
  customerType?: string
  customerLevel?: string
  contacter?: string
  phone?: string
  address?: string
  /** Degrees in GCJ-02, as texts or numbers; nothing for a customer without a place on the map. */
  latitude?: number | string | null
  longitude?: number | string | null
  /** Metres from the position that the query carried. */
  distance?: number
  /** JSON text of the storefront's picture. */
  iconPath?: string
  /** More delivery addresses. The name ends in three s. */
  customerAddresss?: CustomerAddress[]

  /** What he owes, less what he has paid in advance. */
  arrearsAmount?: number
  commonAdvanceReceiptsBalance?: number
  commonAdvanceReceiptsLock?: number
  /** The advance receipts that a new bill can use. */
  commonAdvanceReceiptsAmount?: number

  salesmanId?: string
  salesmanName?: string
  salesmanDeptId?: string
  salesmanDeptName?: string
  defaultWarehouseId?: string
  defaultWarehouseName?: string

  /** He is a supplier too. */
  isSupplier?: boolean
  supplierId?: string
  supplierName?: string
  isOtherCompany?: boolean
  otherCompanyId?: string
  otherCompanyName?: string
  /** A store of a chain, which settles for it. */
  isChainStore?: boolean
  chainCustomerId?: string
  chainCustomerName?: string

  /** Goods are priced by a quotation first. */
  isOffer?: boolean
  isOnlyOfferGoods?: boolean
  /** 0: the most recent price comes before the price type. */
  priceOrderKind?: number
  /** Id of the price type. */
  applySupplyPrice?: string
  applySupplyPriceName?: string
  discountRate?: number

  deliveryMethod?: number
  deliveryMethodChs?: string
  expectedDeliveryDate?: string
  settlementMethod?: number
  accountingPeriodDays?: number
  debtLimit?: number
  overrunRule?: number
}

export interface CustomerFilter extends RecordFilter {
  customerAreaIds?: string[]
  /** Only the stores of these chains. */
  chainCustomerId?: string[]
  /** No stores of chains. */
  excludeChain?: boolean
  excludeUsing?: boolean
  latitude?: string
  longitude?: string
  /** 1: the rows carry the customer's default warehouse. */
  isQueryWarehouse?: number
  /** The rows carry the salesman and his department. */
  needSalesManDept?: boolean
}

export function getList(query: PageQuery<CustomerFilter>, options: ListOptions = {}) {
  return request<Page<Customer>>({ url: withAll('customer/listPage', options), method: 'POST', data: query })
}

/** With `showError` false a missing customer yields nothing instead of a message, and the caller tells a failure. */
export function getOne(query: { id: string }, showError = true) {
  return request<Customer>({ url: 'customer/getone', data: query, showError, errorMessageMode: showError })
}

/** One new record id, issued by the server. */
export function getAddId() {
  return request<string>({ url: 'kinds/create' })
}
