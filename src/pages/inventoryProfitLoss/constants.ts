import type { ProfitLossBill } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import type { TradeActionKind } from '@/bills/core/actions'
import type { Workplace } from '@/bills/kinds/stock/inProgress'
import type { StockGoods } from '@/bills/kinds/stock/useStockGoods'
import type { FilterPage } from '@/bills/list/filter'
import type { HandOver } from '@/composables/useHandOver'
import { create, getDetail } from '@/api/profitLoss'
import { ACTIONS } from '@/bills/core/actions'
import { linesSince } from '@/bills/core/versions'
import { FORM_SWITCHES, GOODS_SWITCHES } from '@/bills/kinds/stock/settings'
import { CATS } from '@/common/config/bills'
import { RANGE } from '@/common/utils/dateRange'
import { changeable } from './saveBody'

export const CACHE = {
  LIST_REFRESH_KEY: 'inventory_profit_loss_refresh',
  SETTING_KEY: 'inventory_profit_loss_setkey',
  GOODS_SELECT_SETTING: 'inventory_profit_loss_goods_select_setting',
  GOODS_SELECT_QUERY: 'inventory_profit_loss_goods_query',
  GOODS_ITEM: 'inventory_profit_loss_goods_item',
  BILL_DATA: 'inventory_profit_loss_bill_data',
  SAVED_BILL_DATA: 'inventory_profit_loss_saved_bill_data',
} as const

export const EVENT_CACHE = {
  DETAIL_CALLBACK: 'inventory_profit_loss_detail_cb',
  GOODS_SELECT_FILTER_BACK: 'inventory_profit_loss_goods_select_filter_back',
}

export const INACTIVATION: TradeActionKind = { ...ACTIONS.INACTIVE, asks: () => '您确定要取消生效此盘点盈亏单吗？' }

export const detailAddress = (id: string) => `/pages/inventoryProfitLoss/detail?billId=${id}`

export const profitLosses: Workplace<ProfitLossBill> = {
  cat: CATS.INVENTORY_PROFIT_LOSS,
  key: CACHE.BILL_DATA,
  savedKey: CACHE.SAVED_BILL_DATA,
  page: '/pages/inventoryProfitLoss/add/add',
  detail: detailAddress,
  body: changeable,
  create,
  read: getDetail,
  added: linesSince,
  ownOnly: ['gainLossFinance'],
  news: CACHE.LIST_REFRESH_KEY,
}

export const formSettings = { key: CACHE.SETTING_KEY, page: '/pages/inventoryProfitLoss/add/setting', switches: FORM_SWITCHES }

export const goodsSettings = { key: CACHE.GOODS_SELECT_SETTING, page: '/pages/inventoryProfitLoss/good/setting', switches: GOODS_SWITCHES }

export const profitLossGoods: StockGoods = {
  cat: CATS.INVENTORY_PROFIT_LOSS,
  filter: { page: '/pages/inventoryProfitLoss/good/screen', key: CACHE.GOODS_SELECT_QUERY, event: EVENT_CACHE.GOODS_SELECT_FILTER_BACK },
  settings: goodsSettings,
  anyStock: null,
}

export const LINE_EDITOR: HandOver<StockLine, StockLine[]> = {
  page: '/pages/inventoryProfitLoss/good/detail',
  key: CACHE.GOODS_ITEM,
  event: EVENT_CACHE.DETAIL_CALLBACK,
}

export const FLAVOURS: HandOver<StockLine, StockLine[]> = { ...LINE_EDITOR, page: '/pages/inventoryProfitLoss/good/multipleFlavors' }

export const listFilter = {
  range: RANGE.THIS_WEEK,
  filterPage: {
    page: '/pages/inventoryProfitLoss/screen',
    key: 'CacheListInventoryLoss',
    event: 'inventoryLossFilterBack',
    cleared: 'searchClear',
  } as FilterPage,
}
