import type { ListOptions, RecordFilter, Trail } from './lists'
import type { CustomerTraits } from './visit'
import type { Finding, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export { getUUID as getAddId } from '@/common/utils/index'

export interface CustomerAddress {
  id: string
  customerId?: string
  address: string
  latitude?: number | string | null
  longitude?: number | string | null
  contacter?: string
  phone?: string
  remarks?: string
}

export interface CustomerContact {
  id: string
  customerId?: string
  name: string
  post?: string
  phone1?: string
  phone2?: string
  remarks?: string
}

export interface Customer extends Trail {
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
  customerContacters?: CustomerContact[]
  /** Ids of files, joined by commas. */
  attachments?: string

  /** What he owes, less what he has paid in advance. */
  arrearsAmount?: number
  /** All that he has paid in advance, for orders too. */
  advanceReceiptsBalance?: number
  receivableBalance?: number
  marketExpensesBalance?: number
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
  /** He is a store of a chain, which settles his bills. */
  isChainStore?: boolean
  chainCustomerId?: string
  chainCustomerName?: string

  /** Goods are priced by a quotation first. */
  isOffer?: boolean
  isOnlyOfferGoods?: boolean
  /** 0: the most recent price comes before the price type. */
  priceOrderKind?: number
  priceOrderKindChs?: string
  /** Id of the price type. */
  applySupplyPrice?: string
  applySupplyPriceName?: string
  discountRate?: number

  deliveryMethod?: number
  deliveryMethodChs?: string
  expectedDeliveryDate?: string
  expectedDeliveryDateType?: number
  expectedDeliveryDateTypeName?: string
  /** 0 cash, 1 within `accountingPeriodDays`, 2 monthly, on the two days of the month. */
  settlementMethod?: number
  settlementMethodChs?: string
  reconciliationDate?: number | string
  paymentDate?: number | string
  accountingPeriodDays?: number
  debtLimit?: number
  overrunRule?: number
  overrunRuleChs?: string

  businessLicense?: string
  /** The tax number. */
  dutyParagraph?: string
  legalPerson?: string
  /** Of the shop, in m². */
  areaSize?: number
  website?: string
  email?: string
  zipCode?: string
  fax?: string
  isManageInvoices?: boolean
  remarks?: string
  bankOfDeposit?: string
  titleOfAccount?: string
  bankAccount?: string
  accountRemark?: string
}

export interface CustomerFilter extends RecordFilter {
  ids?: string[]
  customerAreaIds?: string[]
  arrearsAmountBegin?: number | string
  arrearsAmountEnd?: number | string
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

export function getOne(query: { id: string }) {
  return request<Customer>({ url: 'customer/getone', data: query })
}

/** The id of a new customer, and what the server proposes for him. */
export function createCustomer() {
  return request<Pick<Customer, 'id' | 'code' | 'discountRate'>>({ url: 'customer/create' })
}

/** The record replaces the stored one: a field that is left out is emptied. */
export function saveCustomer(customer: Partial<Customer>) {
  return request({ url: 'customer/save', method: 'POST', data: customer })
}

export function deleteCustomer(customers: Pick<Customer, 'id' | 'name'>[]) {
  return request<Finding[] | null>({ url: 'customer/delete', method: 'POST', data: customers })
}

export type MapCustomer = Pick<Customer, 'name' | 'latitude' | 'longitude'>

/** All customers that are found, however many. */
export function getCustomerWithMap(query: Partial<CustomerTraits> & { keywords: string, salesmanIds?: string[] }) {
  return request<MapCustomer[] | null>({ url: 'customer/map/list/query', method: 'POST', data: query })
}

/** The server gives a tag to every customer who meets its conditions. The app can't change the conditions. */
export interface CustomerTag {
  id: string
  text: string
  color: string
  isWarning?: boolean | number
}

export function getTagList() {
  return request<CustomerTag[] | null>({ url: 'customer/tag/list/all' })
}
