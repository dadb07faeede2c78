import type { Line } from '@/api/bill'
import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import type { FlavourQuery } from '@/bills/choosing/choice'
import type { TradeActionKind } from '@/bills/core/actions'
import type { Workplace } from '@/bills/kinds/stock/inProgress'
import type { StockGoods } from '@/bills/kinds/stock/useStockGoods'
import type { FilterPage } from '@/bills/list/filter'
import type { HandOver } from '@/composables/useHandOver'
import { create, getBillDetail } from '@/api/dispatch'
import { ACTIONS } from '@/bills/core/actions'
import { linesSince } from '@/bills/core/versions'
import { FORM_SWITCHES, GOODS_SWITCHES, switchesOf } from '@/bills/kinds/stock/settings'
import { withEnteredBatches } from '@/bills/lines/rules'
import { CATS } from '@/common/config/bills'
import { RANGE } from '@/common/utils/dateRange'
import { saveBody } from './saveBody'

export const EventKey = {
  DISPATCH_LIST_FILTER_BACK: 'dispatch_list_filter_back',
  DISPATCH_LIST_SEARCH_CLEAR: 'dispatch_list_search_clear',
  DISPATCH_GOODS_SELECT_FILTER_BACK: 'dispatch_goods_select_filter_back',
  DISPATCH_GOODS_DETAIL_CALLBACK: 'dispatch_goods_detail_callback',
  DISPATCH_GOODS_MULTI_FLAVOR_ADD: 'dispatch_goods_multi_flavor_add',
  DISPATCH_LIST_REFRESH: 'dispatch_list_refresh',
  DISPATCH_GOODS_SUBMIT_CALLBACK: 'dispatch_goods_submit_callback',
} as const

export const CacheKey = {
  DISPATCH_LIST_QUERY: 'dispatch_list_query',
  DISPATCH_ADD_SETTING: 'dispatch_add_setting',
  DISPATCH_GOODS_SELECT_SETTING: 'dispatch_goods_select_setting',
  DISPATCH_GOODS_SELECT_QUERY: 'dispatch_goods_select_query',
  DISPATCH_BILLDATA: 'dispatch_billData',
  DISPATCH_SAVED_BILLDATA: 'dispatch_saved_billData',
  DISPATCH_GOODS_ITEM: 'dispatch_goods_item',
  DISPATCH_FLAVOR_QUERY: 'dispatch_goods_multi_flavor_query',
}

export const VOIDING: TradeActionKind = { ...ACTIONS.CANCEL, asks: () => '单据作废操作不可逆，请确认是否继续？' }

export const detailAddress = (id: string) => `/pages/dispatch/detail/detail?id=${id}`

export const transfers: Workplace<DispatchBill> = {
  cat: CATS.DISPATCH,
  key: CacheKey.DISPATCH_BILLDATA,
  savedKey: CacheKey.DISPATCH_SAVED_BILLDATA,
  page: '/pages/dispatch/add/add',
  detail: detailAddress,
  body: bill => saveBody({ ...bill, billDetail: bill.billDetail.map(withEnteredBatches) }),
  create,
  read: getBillDetail,
  added: linesSince,
  news: EventKey.DISPATCH_LIST_REFRESH,
}

export const formSettings = {
  key: CacheKey.DISPATCH_ADD_SETTING,
  page: '/pages/dispatch/add/setting',
  switches: [...FORM_SWITCHES, ...switchesOf({ showSamePrice: '显示同价调拨参考价' }, false)],
}

export const goodsSettings = { key: CacheKey.DISPATCH_GOODS_SELECT_SETTING, page: '/pages/dispatch/goods/setting', switches: GOODS_SWITCHES }

export const transferGoods: StockGoods = {
  cat: CATS.DISPATCH,
  filter: { page: '/pages/dispatch/goods/screen', key: CacheKey.DISPATCH_GOODS_SELECT_QUERY, event: EventKey.DISPATCH_GOODS_SELECT_FILTER_BACK },
  settings: goodsSettings,
  anyStock: false,
}

export const LINE_EDITOR: HandOver<StockLine, StockLine[]> = {
  page: '/pages/dispatch/goods/detail',
  key: CacheKey.DISPATCH_GOODS_ITEM,
  event: EventKey.DISPATCH_GOODS_DETAIL_CALLBACK,
}

export const FLAVOURS: HandOver<FlavourQuery, Line[]> = {
  page: '/pages/dispatch/goods/multipleFlavors',
  key: CacheKey.DISPATCH_FLAVOR_QUERY,
  event: EventKey.DISPATCH_GOODS_MULTI_FLAVOR_ADD,
}

export const listFilter = {
  range: RANGE.LAST_30_DAYS,
  filterPage: {
    page: '/pages/dispatch/list/screen',
    key: CacheKey.DISPATCH_LIST_QUERY,
    event: EventKey.DISPATCH_LIST_FILTER_BACK,
    cleared: EventKey.DISPATCH_LIST_SEARCH_CLEAR,
  } as FilterPage,
}
