/** Stock of one goods: in all chosen warehouses, in one, or of one production date in one warehouse. Quantities are in small units. */
export interface StockReportRow {
  id: string
  goodsId: string
  goodsName: string
  goodsCode?: string
  smallUnitBarcode?: string
  goodsSpecs?: string
  /** JSON text of a list of pictures. */
  iconPath?: string
  isEnableExpiration?: boolean
  smallUnit: string
  middleUnit?: string
  middleUnitConvert?: number
  bigUnit?: string
  bigUnitConvert?: number

  availableStockQuantity: number
  availableStockQuantityAssist?: string
  bookQuantity: number
  bookQuantityAssist?: string
  /** On its way from another warehouse. */
  prepareReceiveQuantity?: number
  /** Promised to bills that aren't effective yet. */
  occupyStockQuantity?: number
  avgCostPrice?: number
  costAmount?: number

  warehouseName?: string
  manufactureDate?: string
  /** "是" or "否". */
  isAdventGoods?: string
  isExpiration?: string
}

export const STOCK_REPORTS = {
  byGoods: 'report.stg.stock.10',
  byWarehouse: 'report.stg.stock.20',
  byBatch: 'report.stg.stock.manufacture.date.20',
}
