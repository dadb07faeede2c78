/** A measure has one field for its net figure, one for sales alone and one for returns alone. The detail report has fields of its own. */
export type StatisticType = 'net' | 'sale' | 'return' | 'detail'

type FieldByType = Partial<Record<StatisticType, string>>

export interface ReportColumn {
  /** With `statisticCofig` or `statisticPerfix` only a stem: the field's full name depends on the statistic type. */
  field: string
  name: string
  show: boolean
  /** Where the column is shown: in the info line, as a labelled block, or among the bill's data. Titles and the picture have places of their own. */
  type?: 'singleRow' | 'multiRow' | 'commonMultiRow'
  /** A title, which can't be hidden. */
  disabled?: boolean
  /** Its place among the bill's data. */
  sort?: number
  component?: 'StateTag'
  oneRow?: boolean
  statisticCofig?: FieldByType
  /** The statistic type stands before the field's name. */
  statisticPerfix?: boolean
}

export const statisticCofigMap = {
  SaleAmount: { net: 'netSaleAmount', sale: 'saleAmount', return: 'returnAmount' },
  BigQuantity: { net: 'netBigSaleQuantity', sale: 'saleBigQuantity', return: 'returnBigQuantity' },
  GrossProfitAmount: { net: 'netGrossProfitAmount', sale: 'saleGrossProfitAmount', return: 'returnGrossProfitAmount' },
  SubsidyGrossProfitAmount: { net: 'netSubsidyGrossProfitAmount', sale: 'saleSubsidyGrossProfitAmount', return: 'returnSubsidyGrossProfitAmount' },
  SmallQuantity: { net: 'netSmallSaleQuantity', sale: 'saleSmallQuantity', return: 'returnSmallQuantity', detail: 'quantity' },
  SmallAvgPrice: { net: 'netSmallSaleAvgPrice', sale: 'saleSmallAvgPrice', return: 'returnSmallAvgPrice' },
  BigAvgPrice: { net: 'netBigSaleAvgPrice', sale: 'saleBigAvgPrice', return: 'returnBigAvgPrice' },
  AmountProportion: { net: 'netSaleAmountProportion', sale: 'saleAmountProportion', return: 'returnAmountProportion' },
} satisfies Record<string, FieldByType>

/** The same measure in another type. */
export function columnAs(type: StatisticType, column: string): string {
  const columns = Object.values<FieldByType>(statisticCofigMap).find(fields => Object.values(fields).includes(column))
  return columns?.[type] ?? column
}

/** Fields that get a minus where only returns are counted. */
export const negationColumns = [
  'returnAmount',
  'returnBigQuantity',
  'returnSmallQuantity',
  'returnAssistUnit',
  'returnCostAmount',
  'returnSubsidyAmount',
  'returnGrossProfitAmount',
  'returnSubsidyGrossProfitAmount',
]

export const SHOWN = true

export const title = (field: string, name: string): ReportColumn => ({ field, name, show: true, disabled: true })
export const picture = (show = false): ReportColumn => ({ field: 'iconPath', name: '商品图片', show })
export const single = (field: string, name: string, show = false): ReportColumn => ({ field, name, show, type: 'singleRow' })
export const multi = (field: string, name: string, show = false): ReportColumn => ({ field, name, show, type: 'multiRow' })
export const prefixed = (field: string, name: string, show = false): ReportColumn => ({ ...multi(field, name, show), statisticPerfix: true })

function mapped(field: keyof typeof statisticCofigMap, name: string, show = false): ReportColumn {
  return { ...multi(field, name, show), statisticCofig: statisticCofigMap[field] }
}

/** Every dimension has these, after its own columns. */
export const statisticColumns: ReportColumn[] = [
  mapped('BigQuantity', '数量（大）', SHOWN),
  mapped('SmallQuantity', '数量（小）'),
  mapped('SaleAmount', '销售金额', SHOWN),
  mapped('SmallAvgPrice', '销售均价（小）'),
  mapped('BigAvgPrice', '销售均价（大）'),
  mapped('AmountProportion', '销售占比'),
  prefixed('CostAmount', '成本金额'),
  prefixed('AvgCostPrice', '成本均价（小）'),
  prefixed('BigAvgCostPrice', '成本均价（大）'),
  prefixed('GrossProfitAmount', '毛利', SHOWN),
  prefixed('GrossProfitRate', '毛利率'),
  prefixed('GrossProfitProportion', '毛利占比'),
  prefixed('SubsidyAmount', '补贴金额'),
  prefixed('SubsidyGrossProfitAmount', '补贴后毛利'),
  prefixed('SubsidyGrossProfitProportion', '补贴后毛利占比'),
  prefixed('SubsidyGrossProfitRate', '补贴后毛利率'),
  multi('returnRate', '退货率'),
]

function ofBill(field: string, name: string, more: Partial<ReportColumn> = {}): ReportColumn {
  return { field, name, show: false, type: 'commonMultiRow', ...more }
}

export const detailColumns: ReportColumn[] = [
  ofBill('billNo', '单据编号', { sort: 0, show: true }),
  ofBill('billStateName', '单据状态', { sort: 1, component: 'StateTag' }),
  ofBill('billTime', '业务日期', { sort: 4, show: true }),
  ofBill('customerName', '客户', { sort: 2, oneRow: true }),
  ofBill('handledName', '业务员', { sort: 3 }),
  ofBill('departmentName', '部门'),
  ofBill('warehouseName', '仓库'),
  title('goodsName', '商品'),
  picture(),
  single('goodsCode', '商品编号'),
  single('smallUnitBarcode', '小单位条码'),
  single('goodsSpecs', '规格'),
  single('brandName', '品牌'),
  single('unitConvert', '单位换算关系'),
  single('goodsKindsName', '分类'),
  multi('saleSpecialName', '销售类型', SHOWN),
  multi('bigQuantity', '数量（大）'),
  multi('quantity', '数量（小）'),
  multi('unitQuantityName', '数量/单位', SHOWN),
  multi('unitAssist', '辅助数量'),
  multi('bigUnitPrice', '单价（大）'),
  multi('smallPrice', '单价（小）'),
  multi('unitPrice', '单价（销售）'),
  multi('saleAmount', '销售金额', SHOWN),
  multi('unitCostAmount', '成本金额'),
  multi('grossProfitAmount', '毛利', SHOWN),
  multi('grossProfitRate', '毛利率'),
  multi('subsidyAmount', '补贴金额'),
  multi('subsidyGrossProfitRate', '补贴后毛利率'),
  multi('manufactureDate', '生产日期'),
  multi('manufactureDateRemarks', '批次备注'),
  multi('relationOrderNo', '订单号'),
  multi('returnReason', '退货原因'),
]
