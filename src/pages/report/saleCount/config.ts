import type { Layout } from '../usePersonalSetup'
import type { ReportColumn } from './columns'
import type { SaleCountCondition } from './conditions'
import type { PlainNews } from '@/common/utils/news'
import type { DateItem, DateSelection } from '@/components/public/pub-picker-type/selection'
import type { HandOver } from '@/composables/useHandOver'
import { getTenantId } from '@/common/utils/auth'
import { RANGE } from '@/common/utils/dateRange'
import { navigateTo } from '@/common/utils/navigation'
import { detailColumns } from './columns'
import { dimensionOptions } from './dimensions'

function items(...pairs: [value: string, label: string][]): DateItem[] {
  return pairs.map(([value, label]) => ({ value, label }))
}

const DATE_KINDS = items(['10', '业务日期'], ['15', '创建日期'], ['20', '生效日期'])

export const THIS_MONTH: DateSelection = { type: '10', range: RANGE.THIS_MONTH, customDate: [] }

export const pageConfig = {
  columnSetEvent: 'reportSaleCountColumnRerefsh' as PlainNews,
  dateTypeList: DATE_KINDS,
  dateRangeList: items(['10', '今日'], ['50', '昨日'], ['20', '本月'], ['40', '上月'], ['56', '近3月'], ['57', '近6月'], ['58', '近1年']),
  sortData: [
    { id: 'SaleAmount', text: '按销售(退货)金额' },
    { id: 'BigQuantity', text: '按数量(大)' },
    { id: 'GrossProfitAmount', text: '按毛利' },
    { id: 'SubsidyGrossProfitAmount', text: '按补贴后毛利' },
  ] as const,
}

export const detailPageConfig = {
  reportCode: 'report.busi.sale.saling.detail',
  columnSet: { code: 'detail', event: 'reportSaleCountDetailColumnRerefsh' as PlainNews, list: detailColumns },
  dateTypeList: [...DATE_KINDS, ...items(['30', '作废日期'], ['35', '红冲日期'], ['40', '修改日期'], ['66', '审核日期'])],
  dateRangeList: items(['10', '今日'], ['50', '昨天'], ['45', '本周'], ['46', '上周'], ['20', '本月'], ['40', '上月'], ['55', '近30天']),
  sortData: [
    { column: 'saleAmount', text: '按销售(退货)金额' },
    { column: 'bigQuantity', text: '按数量(大)' },
    { column: 'grossProfitAmount', text: '按毛利' },
    { column: 'subsidyGrossProfitAmount', text: '按补贴后毛利' },
  ],
}

/** Under the same `key`, the statistics tell the detail page which row was tapped. */
export const filterConfig: HandOver<SaleCountCondition> = {
  page: '/pages/report/saleCount/filter',
  key: '_report_saleCount_filter_key',
  event: '_report__saleCount_list_search',
}

export function getColumnSetupCode(columnCode: string): string {
  return `APP_REPORT_SALECOUNT_${columnCode.toUpperCase()}_${getTenantId()}`
}

export function columnLayout(columnCode: string, event: PlainNews): Layout<ReportColumn> {
  const { code, list } = detailPageConfig.columnSet
  const defaults = columnCode === code ? list : dimensionOptions.find(dimension => dimension.columnCode === columnCode)?.columns ?? []
  return { code: getColumnSetupCode(columnCode), defaults, key: 'field', flag: 'show', event }
}

export function openColumnSettings(columnCode: string, event: PlainNews): void {
  navigateTo(`/pages/report/saleCount/setting?columnCode=${columnCode}&updateEvent=${event}`)
}
