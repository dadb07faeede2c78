import type { FileRecord } from '@/common/types'

export interface FlowFilter {
  customerId: string
  keywords: string
  /** Which date of a bill counts. */
  dateType: number
  dateRangeKind: number
  beginTime?: string
  endTime?: string
  goodsIds: string[]
  brandIds: string[]
  handledIds: string[]
  deptIdList: string[]
  warehouseIds: string[]
  billSource: string[]
  state?: string[]

  /** Only for the list of lines. */
  billSettleMode?: string[]
  onlyReturn?: boolean

  /** For the summary: limits of the margin, in percent. */
  beginGrossProfit?: number | string
  endGrossProfit?: number | string
}

interface FlowGoods {
  goodsName: string
  goodsSpecs?: string
  defaultImage?: Partial<FileRecord> | null
}

/** One line of a sale or a return. */
export interface FlowLine extends FlowGoods {
  billNo: string
  billState: number
  billStateName: string
  handledName?: string
  billTime: string
  warehouseName?: string
  unitBarcode?: string
  unitPrice: number
  /** Below 0 for goods that came back. */
  unitQuantity: number
  unitName: string
  unitAmount: number
}

/** What was sold of one goods, less what came back. */
export interface FlowSummary extends FlowGoods {
  smallUnitBarcode?: string
  netSaleQuantityAssist: string
  netSaleAmount: number
  netGrossProfitAmount?: number
  netGrossProfitRate?: number | string | null
  lastTradeTime?: string
  intervalDays?: number
}
