import type { Bill, Line } from './billModel'
import type { UnitEntry, UnitType } from './goods'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { listed } from './billModel'

// What a sale bill can be made from: orders, goods due for displays, goods promised for market activities.

export interface SaleOrder extends Bill {
  busiTypeName?: string
  /** 1: limited to the brands in `billBrand`. */
  scopeType?: number
  billBrand?: { brandId: string, brandName: string }[]
  shippableAmount: number
  isWarehouseMulti?: boolean
  /** The order of a chain: a store is chosen for each delivery. */
  isChainCustomers?: boolean
  billDetail: OrderLine[]
}

export interface OrderLine extends Line {
  /** What is left to ship, in small units and as text. */
  shippableQuantity?: number
  shippableQuantityUnit?: string
  /** Only a line with a limit has this field. How much it can still have is `shippableQuantity`. */
  quantityLimit?: number
  quantityLimitUnit?: string
}

export type SaleOrderRow = Omit<SaleOrder, 'billDetail'>

export interface SaleOrderFilter {
  keywords?: string
  /** 0 fixed goods, 1 earmarked funds, 2 ordinary. */
  busiType?: (number | string)[]
  goodsIds?: string[]
  /** Customers and chains. */
  customerIds?: string[]
  handledIds?: string[]
  /** Only orders with something left to ship. */
  showShippableAmountZero?: boolean
  state?: number[]
  /** 0 not finished. */
  overStatus?: number[]
  dateType?: string
  dateRangeKind?: number | string
  beginTime?: string
  endTime?: string
}

export function getOrderList(query: PageQuery<SaleOrderFilter>) {
  return request<Page<SaleOrderRow>>({ url: 'bill/sale/order/list/page', method: 'POST', data: query })
}

export function getOrderById(id: string) {
  return request<SaleOrder>({ url: 'bill/sale/order/detail/byid', data: { id } }).then(listed)
}

export type Shippable = Required<Pick<OrderLine, 'id' | 'shippableQuantity' | 'shippableQuantityUnit'>>

export function refreshShippable(query: { saleBookingId: string, busiOrderGoodsIds: string[] }) {
  return request<Shippable[]>({ url: 'bill/sale/order/refresh/shippable', method: 'POST', data: query })
}

/** An agreement that a customer has signed for a market activity. */
export interface MarketAgreement {
  id: string
  title: string
  signBillNo: string
  brandName: string
  customerId: string
  customerName: string
  salesmanName: string
  remark?: string
}

export interface MarketGoods {
  id: string
  goodsId: string
  goodsName: string
  goodsCode: string
  barcode?: string
  goodsSpecs?: string
  brandId: string
  brandName?: string
  goodsKindsId: string
  iconPath?: string
  unitList: UnitEntry[]
  unitType: UnitType
  unitName: string
  unitConvert: number
  unitPrice: number
  isPackingRation: boolean
  /** How much the customer still gets, in the unit of `unitName` and as text. */
  alterGoodsNum: number
  alterGoodsUnitAssist: string
  remark?: string
  sortValue: number
}

export interface MarketDelivery {
  /** Id of the agreement. */
  id: string
  goodsList: (Pick<MarketGoods, 'id' | 'goodsId' | 'unitPrice' | 'unitType' | 'remark'> & { unitQuantity: number | string })[]
}

export function getMarketActivityCashList(query: PageQuery<{ keywords?: string, customerIds?: string[], brandIds?: string[] }>) {
  return request<Page<MarketAgreement>>({ url: 'busi/mkt/activity/sign/cash/list/page', method: 'POST', data: query })
}

export function getMarketActivityCashGoods(id: string) {
  return request<MarketGoods[]>({ url: 'busi/mkt/activity/sign/goods/detail', data: { id } })
}

/** Resolves with a sale bill whose lines stand in `goodsBillDetail`. */
export function transferMarketActivityCashToSale(delivery: MarketDelivery) {
  return request<Partial<Bill> & { goodsBillDetail: Line[] }>({ url: 'busi/mkt/activity/sign/cash/sale/query', method: 'POST', data: delivery })
}

/** Goods that a customer gets in a month for showing a brand. */
export interface ExhibitTaskKey {
  customerId: string
  brandId: string
  sendOutMonth: string
  handledBy: string
  departmentId: string
}

export interface ExhibitTask extends ExhibitTaskKey {
  customerName: string
  brandName: string
}

export function exhibitSendoutList(query: PageQuery<{ keywords?: string, sendOutTypeList?: number[] }>) {
  return request<Page<ExhibitTask>>({ url: 'sale/periodic/exhibit/task/listpage', method: 'POST', data: query })
}

export function exhibitSendoutToSaleBill(task: ExhibitTaskKey) {
  return request<Bill>({ url: 'sale/periodic/exhibit/sendout/to/salebill', method: 'POST', data: task })
}

/** Removes these tasks from the server's list. An empty array removes all. */
export function exhibitSendoutClean(tasks: ExhibitTaskKey[]) {
  return request({ url: 'sale/periodic/exhibit/clean', method: 'POST', data: tasks })
}
