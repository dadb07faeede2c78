import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export { getSaleSpecialList as getSaleTypeList } from './bill'

interface HistoryLine {
  id: string
  billNo: string
  businessTime: string
  unitPrice: number
  /** The quantity with its unit. */
  unitQuantityName: string
  unitAmount: number
  manufactureDate?: string
  remarks?: string
}

/** At what price goods went to a customer. */
export interface SaleHistoryLine extends HistoryLine {
  saleSpecialCode: string
  saleSpecialName: string
  /** JSON text with the `color` of the sale type. */
  saleSpecialIconPath?: string
}

/** At what price goods came from a supplier. */
export interface PurchaseHistoryLine extends HistoryLine {
  /** 0 normal, 1 gift, 2 against a rebate. */
  recordType: number
  recordTypeName: string
}

export interface HistoryFilter {
  goodsId: string
  dateType: string
  dateRangeKind: string
  beginTime?: string
  endTime?: string
}

interface SaleHistoryFilter extends HistoryFilter {
  customerId: string
  saleSpecialCode?: string
}

interface PurchaseHistoryFilter extends HistoryFilter {
  supplierId: string
  recordType?: string
}

export function getSaleHistoryList(query: PageQuery<SaleHistoryFilter>) {
  return request<Page<SaleHistoryLine>>({ url: 'bill/sale/history/list/page', method: 'POST', data: query })
}

export function getPurchaseHistoryList(query: PageQuery<PurchaseHistoryFilter>) {
  return request<Page<PurchaseHistoryLine>>({ url: 'bill/purchase/history/list/page', method: 'POST', data: query })
}
