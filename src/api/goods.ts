import type { Flavour, GoodsBase, GoodsDetail, GoodsSaveBody, LibraryGoods, UnitType } from './goodsModel'
import type { ListOptions, RecordFilter } from './lists'
import type { ApiResponse, Finding, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export type * from './goodsModel'
export { getPriceList as getPriceType } from './priceType'

export interface UnitEntry {
  unitType: UnitType
  unitName: string
  /** How many small units it holds. */
  convertRelation: number
  barcode?: string
  /** In kg. */
  grossWeight?: number
  /** In m³. */
  volume?: number
}

export interface PriceRow {
  id?: string
  unitType: UnitType
  pricetypeId?: string
  /** Names of price types, "报价单" and "最近价格". */
  pricetypeName: string
  /** Per unit; 0 when it isn't set. */
  price: number
  autoDiscountRate?: number
  unitPrice?: number
  /** "1" purchase, "2" floor, "3" wholesale, "4" retail; nothing for a type of the tenant's own. */
  fixedPricetypeId?: string
}

/** The whole record, as a bill line carries it. */
export interface GoodsRecord {
  baseInfo: {
    id?: string
    /** Sold by measure: quantities have decimals. */
    isPackingRation?: boolean
    multiflavorName?: string
    goodsKindsId?: string
    /** The unit in which the goods are offered. */
    defaultSaleUnit?: UnitType | ''
  }
  unitList: UnitEntry[]
  priceList?: PriceRow[]
  extendInfo?: { iconPath?: string }
}

type GoodsMark = 'busiState' | 'busiStateChs' | 'isNewGoods' | 'isSeasonal' | 'isMaterialGood' | 'isEnableExpiration' | 'expirationValue' | 'expirationTypeName'

/** A row of the goods lists. */
export interface Goods extends Partial<Pick<GoodsBase, GoodsMark>> {
  id: string
  code: string
  name: string
  isStop: boolean
  brandId: string
  brandName: string
  goodsKindsId: string
  kindName: string
  goodsSpecs?: string
  smallUnitBarcode?: string
  remarks?: string
  /** JSON text of a list of pictures. */
  iconPath?: string
  baseWholesalePrice?: number
  middleWholesalePrice?: number
  bigWholesalePrice?: number
  smallUnit?: string
  isMultiflavor?: boolean
  /** Other goods belong to it, and come onto a bill with it. */
  isAssociatedMaterial?: boolean
  /** The goods of which this one is a flavour. */
  mainGoodsId?: string
}

export interface GoodsFilter extends RecordFilter {
  /** `fullPath` of a category. */
  fullIdPath?: string
  kindsIds?: string[]
  brandIds?: string[]
  busiState?: (number | string)[]
  /** 0: no flavours, else the flavours of this goods. */
  mainGoodsId?: string | number
  /** How keywords are matched; the app always sends 99. */
  queryStrategy?: number
  /** What the goods are chosen for; 60 for filters. */
  scene?: number
}

/** Stock of one production date. */
export interface StockBatch {
  manufactureDate: string
  availableStockQtyAssist: string
}

/** The batches that a saved line was booked on. */
export interface LineBatches {
  batchList?: { manufactureDate: string, unitAssist: string }[]
  unitAssistTotal: string
}

export function getGoodsList(query: PageQuery<GoodsFilter>, options: ListOptions = {}) {
  const url = options.isSubref ? 'goods/subref/listpage' : withAll('goods/listPage', options)
  return request<Page<Goods>>({ url, method: 'POST', data: query })
}

/** The whole record, of which bills read a `GoodsRecord`, and the pages that keep goods a `GoodsDetail`. */
export function getDetail<Read extends GoodsRecord | GoodsDetail = GoodsRecord>(query: { goodsId: string }) {
  return request<Read>({ url: 'goods/detail', data: query })
}

/** What a new goods starts with: the number that the server proposes, and perhaps more. */
export function createGoodsCode() {
  return request<Partial<GoodsBase & Pick<GoodsDetail, 'unitList'>> | null>({ url: 'goods/create' })
}

/** The same for a new flavour. */
export function createTasteGoodsCode() {
  return request<Flavour['baseInfo']>({ url: 'goods/unit/create' })
}

export function goodsSave(goods: GoodsSaveBody) {
  return request({ url: 'goods/save', method: 'POST', data: goods })
}

/** Looks a barcode up in the library of standard goods. */
export function getDetailByBarCode(query: { code: string }) {
  return request<LibraryGoods | null>({ url: 'goods/code/query', data: query })
}

export function deleteGoods(goods: Pick<Goods, 'id' | 'name'>[]) {
  return request<Finding[] | null>({ url: 'goods/delete', method: 'POST', data: goods })
}

/** Switches the batches (`modifyContent` 1) or the flavours (2) of a stored goods, at once. */
export function batchMultiflavor(change: { goodsId: string, modifyContent: 1 | 2, status: boolean }) {
  return request<ApiResponse>({ url: 'goods/modify/batch/multiflavor', method: 'POST', data: change, isTransformResponse: true })
}

/** `baseUrl` is where the requests of the bill's kind begin. */
export function getBatchList(query: { goodsId: string, warehouseId?: string }, baseUrl: string) {
  return request<StockBatch[]>({ url: `${baseUrl}/goods/batch/query`, method: 'POST', data: query })
}

export function getBatchDetailById(query: { id: string }, baseUrl: string) {
  return request<LineBatches>({ url: `${baseUrl}/query/batch/byid`, data: query })
}
