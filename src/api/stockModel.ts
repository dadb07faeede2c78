import type { Bill, Num, OfferedGoods, OfferedGoodsFilter } from './bill'
import type { UnitEntry, UnitType } from './goods'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

// What transfers, counts and profit/loss bills have in common.

interface TransferPrice {
  unitType: UnitType
  price?: number
  pricetypeName?: string
}

/** Goods on a stock bill, or ready to go on one. They are valued at cost. */
export interface StockLine extends OfferedGoods {
  /** Id of the saved bill that the line belongs to. */
  billId?: string
  /** Number of the count that the line was merged from. */
  billNo?: string
  availableStockQty?: number
  bookStockQtyAssist?: string
  unitConvertAssist?: string
  unitTypeName?: string
  unitPriceList?: UnitEntry[]
  smallUnit?: string
  /** Not for sale: racks, sunshades. */
  isMaterialGood?: boolean
  /** Each flavour has its own stock. */
  isFlavorIndepAccting?: boolean
  /** `unitQuantity` when the batches were chosen: if its sign changes, they no longer fit. */
  batchQuantity?: Num

  // On transfers
  referenceUnitPrice?: Num
  referenceUnitAmount?: Num
  refPurchasePrice?: number
  samePrice?: number
  samePriceSource?: string
  samePriceAmount?: number
  samePriceList?: TransferPrice[]
  changePrice?: number
  changePriceSource?: string
  changePriceAmount?: number
  changePriceList?: TransferPrice[]
  /** After a change of unit: the price in the new unit, and the one that was `typed`, from which the next change starts. */
  scaledPrice?: { price: Num, typed: { price: Num, convert: number } }

  // When a count is compared with the books
  warehouseName?: string
  stockTakingQuantity?: number
  smallUnitName?: string
}

export interface StockBill extends Omit<Bill, 'billDetail'> {
  summary?: string
  dataSourceTypeName?: string
  billDetail: StockLine[]
}

export interface StockGoodsFilter extends Omit<OfferedGoodsFilter, 'stockQuery'> {
  billCatId?: number
  inWarehouseId?: string
  stockQuery?: OfferedGoodsFilter['stockQuery'] | false | null
  status?: boolean
  queryStrategy?: number
  scene?: number
}

export function getGoodsList(query: PageQuery<StockGoodsFilter>) {
  return request<Page<StockLine>>({ url: 'goods/app/other/bill/list/page', method: 'POST', data: query })
}

type CostQuery = Pick<StockLine, 'id' | 'goodsId' | 'unitType' | 'costPrice' | 'warehouseId'>

/** Costs are per small unit. */
export function getCostPrice(baseUrl: string, lines: CostQuery[]) {
  const data = lines.map(({ id, goodsId, unitType, costPrice, warehouseId }) => ({ id, goodsId, unitType, costPrice, warehouseId }))
  return request<{ id: string, costPrice: number }[] | null>({ url: `${baseUrl}/goods/costprice/query`, method: 'POST', data })
}
