import type { BalanceQuery, Bill, BillQuery, Line, OfferedGoods, Payment, StateTotals, StockCondition } from './bill'
import type { BillCat } from '@/common/config/bills'
import type { Page, PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { balanceOf, billApi, savePaymentOf } from './bill'

/** The requests that purchases and purchase returns have alike, each under its own path. */
export function purchaseApi(cat: BillCat) {
  return {
    ...billApi(cat),
    savePayment: (payment: Payment, tradeActionKind = 20, ignoreError = false) => savePaymentOf(cat, payment, tradeActionKind, ignoreError),
    getReceiptBalance: (query: BalanceQuery) => balanceOf(cat, query),
  }
}

export type PurchaseApi = ReturnType<typeof purchaseApi>

export interface PurchaseRow extends Omit<Bill, 'billDetail'> {
  dataSourceTypeName?: string
  /** 0 not settled, 1 in part, 2 settled. */
  billSettleMode?: number
}

export interface PurchasePage extends Page<PurchaseRow> {
  aggregate?: { payableAmount?: number, billStateAggr?: StateTotals[] }
}

/** The arrays hold ids or codes. */
export interface PurchaseFilter {
  keywords?: string
  dateType?: string | number
  dateRangeKind?: string | number
  beginTime?: string
  /** In a request for orders, this takes the place of `beginTime`. */
  startTime?: string
  endTime?: string
  state?: (number | string)[]
  supplierIds?: string[]
  goodsIds?: string[]
  handledIds?: string[]
  deptIdList?: string[]
  warehouseIds?: string[]
  billSettleMode?: (number | string)[]
  billSource?: (number | string)[]
  billCatIds?: number[]
  beginBillAmount?: number
  endBillAmount?: number
  userName?: string
  userType?: number
  /** Only documents from which a purchase can still be made or, with `isPurchaseReturn`, a return. */
  isChangePurchase?: boolean
  isPurchaseReturn?: boolean
}

/** Purchases and purchase returns together. */
export function getList(query: PageQuery<PurchaseFilter>) {
  return request<PurchasePage>({ url: `${CATS.PURCHASE.baseUrl}/list/page`, method: 'POST', data: query })
}

export function getOrderList(query: PageQuery<PurchaseFilter>) {
  return request<PurchasePage>({ url: `${CATS.PURCHASE_ORDER.baseUrl}/list/page`, method: 'POST', data: query })
}

export interface OrderedLine extends Line {
  /** How much is still to come, in small units or in the line's own: `notArrivalQuantityAssist` tells which. */
  notArrivalQuantity?: number
  notArrivalQuantityAssist?: string
}

export interface PurchaseOrder extends Bill {
  billDetail: OrderedLine[]
  /** The brands that the order is limited to. */
  billBrand?: { brandId: string, brandName: string }[]
}

interface SourceQuery extends BillQuery {
  isChangePurchase: boolean
  isPurchaseReturn: boolean
}

/** Reads an order from which a purchase is to be made, with how much of each line is still to come. */
export function getOrderDetail(id: string) {
  const data: SourceQuery = { id, isQueryGoodsAll: true, isPurchaseReturn: false, isChangePurchase: true }
  return request<PurchaseOrder>({ url: `${CATS.PURCHASE_ORDER.baseUrl}/detail/byid`, data })
}

/** Reads a purchase from which a return is to be made. */
export function getReturnable(id: string) {
  const data: SourceQuery = { id, isQueryGoodsAll: true, isPurchaseReturn: true, isChangePurchase: true }
  return request<Bill>({ url: `${CATS.PURCHASE.baseUrl}/detail/byid`, data })
}

interface BoughtGoodsFilter {
  scene: number
  billCatId: number
  supplierId?: string
  warehouseId: string
  busiState: number[]
  status: boolean
  queryStrategy: number
  keywords?: string
  brandIds?: string[]
  goodsKindsIds?: string[]
  labels?: number[]
  stockQuery: StockCondition | null
  /** Only the flavours of this goods. */
  mainGoodsId: string
}

export function getGoodsList(query: PageQuery<BoughtGoodsFilter>) {
  return request<Page<OfferedGoods>>({ url: 'goods/app/other/bill/list/page', method: 'POST', data: query })
}
