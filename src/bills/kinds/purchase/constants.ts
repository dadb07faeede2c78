import { ofTab } from '@/platform/tab-storage'

/** Storage keys that carry a purchase and what was chosen for it from page to page. */
export const PURCHASE_KEYS = {
  PURCHASE_BILL_ADD: '_purchase_bill_add_',
  PURCHASE_BILL_DATA: ofTab('_purchase_bill_data_'),
  PURCHASE_SUPPLIER_DATA: '_purchase_supplier_data_',
  PURCHASE_SUPPLIER_CHANGE: '_purchase_supplier_change_',
  PURCHASE_WAREHOUSE_DATA: '_purchase_warehouse_data_',
  PURCHASE_GOODS_SETUP: '_purchase_goods_setup_',
  PURCHASE_GOODS_SELECT_SETUP: '_purchase_goods_select_setup_',
  PURCHASE_GOODS_FILTER: '_purchase_goods_filter_',
  PURCHASE_GOODS_FILTER_BRANDS: '_purchase_goods_filter_brands_',
  PURCHASE_GOODS_ITEM: '_purchase_goods_item_',
  PURCHASE_GOODS_TYPED: '_purchase_goods_typed_',
  PURCHASE_MULTI_FLAVOR_PARAMS: '_purchase_multi_flavor_params_',
  PURCHASE_ORDER_SELECT_FITER: '_purchase_purchase_order_select_filter_',
}

export const PURCHASE_EVENTS = {
  EVENT_PURCHASE_LIST_REFRESH: 'event_purchase_list_refresh',
  EVENT_PURCHASE_GOODS_FILTER_CONFIRM: 'event_purchase_goods_filter_confirm',
  EVENT_PURCHASE_GOODS_ADD_CALLBACK: 'event_purchase_goods_add_callback',
  EVENT_PURCHASE_GOODS_DETAIL_CALLBACK: 'event_purchase_goods_detail_callback',
  EVENT_PURCHASE_SETTLEMENT_CALLBACK: 'event_purchase_settlement_callback',
  EVENT_PURCHASE_GOODS_MULTI_FLAVOR_ADD: 'event_purchase_goods_multi_flavor_add',
  EVENT_PURCHASE_ORDER_SELECT_FILTER_CONFIRM: 'event_purchase_order_select_filter_confirm',
} as const
