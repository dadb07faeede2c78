import type { ReportColumn } from './columns'
import { multi, picture, prefixed, SHOWN, single, statisticColumns, title } from './columns'

export interface Dimension {
  text: string
  code: string
  columnCode: string
  /** The fields of a row's title. */
  nameField: string[]
  columns: ReportColumn[]
}

function dimension(text: string, columnCode: string, ...own: ReportColumn[]): Dimension {
  return {
    text,
    code: `report.busi.sale.saling.${columnCode}.aggr`,
    columnCode,
    nameField: own.filter(({ disabled }) => disabled).map(({ field }) => field),
    columns: [...own, ...statisticColumns],
  }
}

function aboutGoods(extra: typeof single): ReportColumn[] {
  return [
    picture(SHOWN),
    single('goodsCode', '商品编号', SHOWN),
    single('smallUnitBarcode', '小单位条码', SHOWN),
    single('goodsSpecs', '规格', SHOWN),
    single('brandName', '品牌'),
    extra('smallUnit', '单位换算关系'),
    extra('goodsKindsName', '分类'),
    prefixed('AssistUnit', '辅助数量', SHOWN),
  ]
}

const salesman = title('employeeName', '业务员')
const brand = title('brandName', '品牌')
const saleType = title('saleSpecialName', '销售类型')

export const dimensionOptions: Dimension[] = [
  dimension('按商品', 'goods', title('goodsName', '商品名称'), ...aboutGoods(multi)),
  dimension('按客户', 'customer', title('customerName', '客户'), ...[
    single('customerCode', '客户编号'),
    single('customerAreaName', '片区'),
    single('customerType', '客户类型'),
    single('customerLevel', '客户等级'),
  ]),
  dimension('按业务员', 'salesman', salesman, single('employeeCode', '员工编号'), single('departmentName', '部门')),
  dimension('按仓库', 'warehouse', title('warehouseName', '仓库'), single('warehouseCode', '仓库编号')),
  dimension('按品牌', 'brand', brand),
  dimension('按部门', 'department', title('departmentName', '部门')),
  dimension('按片区', 'customer.area', title('customerAreaName', '片区')),
  dimension('按商品分类', 'goods.kinds', title('goodsKindsName', '商品分类')),
  dimension('按销售类型', 'special', saleType),
  dimension('按退货原因', 'return.reason', title('returnReason', '退货原因')),
  dimension('按业务员+商品', 'salesman.goods', salesman, title('goodsName', '商品'), ...aboutGoods(single)),
  dimension('按业务员+品牌', 'salesman.brand', salesman, brand),
  dimension('按业务员+销售类型', 'salesman.special', salesman, saleType),
]

/** The dimensions that have levels, with the name of their tree. */
export const TREES: Record<string, string | undefined> = {
  'department': 'department',
  'customer.area': 'customerArea',
  'goods.kinds': 'goodsKinds',
}
