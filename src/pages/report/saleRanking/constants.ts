import { STATES } from '@/bills/core/actions'

export const EventKey = { REFRESH_LIST: 'refreshList' } as const

export const SALE = '10'
export const SALE_RETURN = '20'

export const BARS = '10'
const PIE = '20'
export const NO_CHART = '30'

export const dateType = [{ text: '按业务日期', value: '10' }, { text: '按创建日期', value: '15' }]
export const saleType = [{ text: '销售', value: SALE }, { text: '销售退货', value: SALE_RETURN }]
export const chartType = [{ text: '柱状图', value: BARS }, { text: '饼状图', value: PIE }, { text: '不显示', value: NO_CHART }]

export const billState = [STATES.VALID, STATES.CHECKED, STATES.SAVED, STATES.WRITEOFF, STATES.WOBILL]
  .map(({ code, name }) => ({ text: name, value: String(code) }))

/** `value` is the report, and `field` holds the name of what is ranked. */
export const statisticalDimension = [
  { text: '业务员', value: 'report.busi.sale.saling.rank.salesman.aggr', field: 'employeeName' },
  { text: '商品', value: 'report.busi.sale.saling.rank.goods.aggr', field: 'goodsName' },
  { text: '品牌', value: 'report.busi.sale.saling.rank.brand.aggr', field: 'brandName' },
  { text: '客户', value: 'report.busi.sale.saling.rank.customer.aggr', field: 'customerName' },
]

export interface SaleRankingSetting {
  dateKind: string
  saleType: string[]
  billState: string[]
  chartType: string
  /** How many of the leading entries the chart shows. */
  numData: number | string
}

export interface GoodsDisplaySetting {
  showBarCode: boolean
  showCode: boolean
  showSpecs: boolean
}

/** Settings that are kept on the server. `code` is also the storage key of the phone's own copy. */
export interface Scheme<Setting> {
  code: string
  name: string
  defaults: Setting
}

export const RANKING_SCHEME: Scheme<SaleRankingSetting> = {
  code: 'appSaleRankingAllSetting',
  name: '销售排行',
  defaults: { dateKind: '10', saleType: [SALE, SALE_RETURN], billState: [String(STATES.VALID.code)], chartType: BARS, numData: 5 },
}

export const GOODS_SCHEME: Scheme<GoodsDisplaySetting> = {
  code: 'appSaleRankingGoodsSetting',
  name: '销售排行按商品',
  defaults: { showBarCode: true, showCode: true, showSpecs: true },
}
