import type { CustomerAccountingFilter } from './list/condition'
import type { HandOver } from '@/composables/useHandOver'

export const FILTER_PAGE: HandOver<CustomerAccountingFilter | undefined, CustomerAccountingFilter> = {
  page: '/pages/report/customerAccounting/list/filter',
  key: '_customerAccounting_list_filter_data_',
  event: 'event_report_customerAccounting_list_search',
}

/** Carries the tapped customer to his bills. */
export const CUSTOMER_ACCOUNTING_DATA_KEY = '_customerAccounting_data_'

/** The news that the user is back from a receipt: the list of customers then loads its balances again. */
export const EVENT_COLLECTED = 'event_report_customerAccounting_collected'

export const tagOptions = [
  { id: 'isSupplier', name: '供：既是客户也是供应商' },
  { id: 'isOffer', name: '报：报价单客户' },
  { id: 'isChainStore', name: '门：连锁客户旗下门店' },
]

export const statusOptions = [{ id: 0, name: '启用' }, { id: 1, name: '停用' }]

export const receTypeTabs = [{ text: '应收账款', value: '1' }, { text: '市场费用', value: '2' }]

export const detailSortData = [
  { column: 'billTime', text: '按业务日期' },
  { column: 'comegoName', text: '按客户名称' },
  { column: 'billNo', text: '按单据编号' },
]

export const cardButtons = [{ text: '详情' }]
