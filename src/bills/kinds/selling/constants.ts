import { ofTab } from '@/platform/tab-storage'
import { ENTERED } from '../../core/sources'

/** Storage keys that carry a sale bill and what was chosen for it from page to page. */
export const SALE_KEYS = {
  SALE_BILL_CAT: '_sale_bill_cat_',
  SALE_BILL_ADD: '_sale_bill_add_',
  SALE_BILL_DATA: ofTab('_sale_bill_data_'),
  SALE_CUSTOMER_DATA: '_sale_customer_data_',
  SALE_CUSTOMER_CHANGE: '_sale_customer_change_',
  SALE_WAREHOUSE_DATA: '_sale_warehouse_data_',
  SALE_GOODS_SETUP: '_sale_goods_setup_',
  SALE_GOODS_SELECT_SETUP: '_sale_goods_select_setup_',
  SALE_GOODS_FILTER: '_sale_goods_filter_',
  SALE_GOODS_FILTER_BRANDS: '_sale_goods_filter_brands_',
  SALE_GOODS_ITEM: '_sale_goods_item_',
  SALE_GOODS_TYPED: '_sale_goods_typed_',
  SALE_ORDER_SELECT_FITER: '_sale_sale_order_select_filter_',
  SALE_ORDER_CUSTOMER: '_sale_sale_order_customer_',
  SALE_IN_ORDER_DATA: '_sale_in_sale_order_data_',
  SALE_MULTI_FLAVOR_PARAMS: '_sale_multi_flavor_params_',
  /** The misspelt key stays: phones in use hold data under it. */
  SALE_BILL_MARKET_DATA: '_sale_bill_market_dara_',
  SALE_RETURN_ADD: '_sale_return_add_',
  SALE_RETURN_TYPED: '_sale_return_goods_typed_',
  SALE_IN_GOODS_LIST: '_sale_in_goods_list_',
} as const

export const SALE_EVENTS = {
  EVENT_SALE_LIST_REFRESH: 'event_sale_list_refresh',
  EVENT_SALE_GOODS_FILTER_CONFIRM: 'event_sale_goods_filter_confirm',
  EVENT_SALE_GOODS_ADD_CALLBACK: 'event_sale_goods_add_callback',
  EVENT_SALE_GOODS_DETAIL_CALLBACK: 'event_sale_goods_detail_callback',
  EVENT_SALE_SETTLEMENT_CALLBACK: 'event_sale_settlement_callback',
  EVENT_SALE_GOODS_MULTI_FLAVOR_ADD: 'event_sale_goods_multi_flavor_add',
  EVENT_SALE_ORDER_SELECT_FILTER_CONFIRM: 'event_sale_order_select_filter_confirm',
} as const

/** Where a sale bill came from. */
export const SALE_DATASOURCE_TYPE = {
  ...ENTERED,
  DEFINE_ORDER: 28,
  SPECIAL_ORDER: 29,
  COMMON_ORDER: 31,
  DELEVERY: 45,
  STORE: 50,
  EXHIBIT: 55,
  MARKET_SIGN: 65,
  /** A return that takes back sale bills: `PREPAID_SALE_IN` if the sale was made from a prepaid order, else `SALE_IN`. */
  PREPAID_SALE_IN: 70,
  SALE_IN: 71,
} as const

/** The source of a sale that is made from an order, indexed by the `busiType` of that order. */
export const ORDER_SOURCES: number[] = [SALE_DATASOURCE_TYPE.DEFINE_ORDER, SALE_DATASOURCE_TYPE.SPECIAL_ORDER, SALE_DATASOURCE_TYPE.COMMON_ORDER]

/** `busiType` of a sale order, and of a bill made from one. */
export const SALE_ORDER_TYPE = { FIXED: 0, SPECIAL: 1, COMMON: 2 } as const

/** `paymentType` of a payment line. */
export const PAYMENT_TYPE = {
  FUND_ACCOUNT: 0,
  SALESMAN: 1,
  DEBT: 2,
  MARKET_EXPENSES: 4,
  ADVANCE_PAYMENT: 5,
} as const

export const SALE_DELIVERY_METHOD = { DELIVERY: 0, SELF_PICKUP: 1, FREIGHT: 2 } as const

/** The page where goods are chosen from an agreement for a market activity. `signId` in its address is the agreement's id. */
export const MARKET_GOODS_PAGE = '/pages/sale/components/market-sign-select/market-goods-select'
