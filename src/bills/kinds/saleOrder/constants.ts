import { ofTab } from '@/platform/tab-storage'

/** Storage keys that carry a sale order and what was chosen for it from page to page. */
export const ORDER_KEYS = {
  SALE_BILL_CAT: '_sale_order_bill_cat_',
  SALE_BILL_ADD: '_sale_order_bill_add_',
  SALE_BILL_DATA: ofTab('_sale_order_bill_data_'),
  SALE_CUSTOMER_DATA: '_sale_order_customer_data_',
  SALE_CUSTOMER_CHANGE: '_sale_order_customer_change_',
  SALE_WAREHOUSE_DATA: '_sale_order_warehouse_data_',
  SALE_SUPPLIER_DATA: '_sale_order_supplier_data_',
  SALE_GOODS_SETUP: '_sale_order_goods_setup_',
  SALE_GOODS_SELECT_SETUP: '_sale_order_goods_select_setup_',
  SALE_GOODS_FILTER: '_sale_order_goods_filter_',
  SALE_GOODS_FILTER_BRANDS: '_sale_order_goods_filter_brands_',
  SALE_GOODS_ITEM: '_sale_order_goods_item_',
  SALE_GOODS_TYPED: '_sale_order_goods_typed_',
  SALE_ORDER_CUSTOMER: '_sale_order_sale_order_customer_',
  SALE_IN_ORDER_DATA: '_sale_order_in_sale_order_order_data_',
  SALE_MULTI_FLAVOR_PARAMS: '_sale_order_multi_flavor_params_',
} as const

export const ORDER_EVENTS = {
  EVENT_SALE_LIST_REFRESH: 'event_sale_order_list_refresh',
  EVENT_SALE_GOODS_FILTER_CONFIRM: 'event_sale_order_goods_filter_confirm',
  EVENT_SALE_GOODS_ADD_CALLBACK: 'event_sale_order_goods_add_callback',
  EVENT_SALE_GOODS_DETAIL_CALLBACK: 'event_sale_order_goods_detail_callback',
  EVENT_SALE_SETTLEMENT_CALLBACK: 'event_sale_order_settlement_callback',
  EVENT_SALE_GOODS_MULTI_FLAVOR_ADD: 'event_sale_order_goods_multi_flavor_add',
} as const

/** The categories whose templates print an order, by its type. */
export const SALE_ORDER_PRINT_TYPE = { FIXED: 126, SPECIAL: 127, COMMON: 125 } as const

/** `overStatus` of an order that is in effect. */
export const OVER_STATUS = { OPEN: 0, BY_HAND: 10, SHIPPED: 15 } as const

/** `priceType` of a line. */
export const PRICE_TYPE = { STRATEGY: 0, SET: 1 } as const

export const priceTypeOptions = [
  { id: PRICE_TYPE.SET, name: '指定活动价' },
  { id: PRICE_TYPE.STRATEGY, name: '价格策略' },
]
