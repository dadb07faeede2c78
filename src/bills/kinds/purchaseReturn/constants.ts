import { ofTab } from '@/platform/tab-storage'

/** Storage keys that carry a purchase return and what was chosen for it from page to page. */
export const PURCHASE_RETURN_KEYS = {
  PURCHASE_BILL_ADD: '_purchase_return_bill_add_',
  PURCHASE_BILL_DATA: ofTab('_purchase_return_bill_data_'),
  PURCHASE_SUPPLIER_DATA: '_purchase_return_supplier_data_',
  PURCHASE_SUPPLIER_CHANGE: '_purchase_return_supplier_change_',
  PURCHASE_WAREHOUSE_DATA: '_purchase_return_warehouse_data_',
  PURCHASE_GOODS_SETUP: '_purchase_return_goods_setup_',
  PURCHASE_GOODS_SELECT_SETUP: '_purchase_return_goods_select_setup_',
  PURCHASE_GOODS_FILTER: '_purchase_return_goods_filter_',
  PURCHASE_GOODS_FILTER_BRANDS: '_purchase_return_goods_filter_brands_',
  PURCHASE_GOODS_ITEM: '_purchase_return_goods_item_',
  PURCHASE_GOODS_TYPED: '_purchase_return_goods_typed_',
  PURCHASE_MULTI_FLAVOR_PARAMS: '_purchase_return_multi_flavor_params_',
  PURCHASE_ORDER_SELECT_FITER: '_purchase_return_purchase_return_order_select_filter_',
}

export const PURCHASE_RETURN_EVENTS = {
  EVENT_PURCHASE_LIST_REFRESH: 'event_purchase_return_list_refresh',
  EVENT_PURCHASE_GOODS_FILTER_CONFIRM: 'event_purchase_return_goods_filter_confirm',
  EVENT_PURCHASE_GOODS_ADD_CALLBACK: 'event_purchase_return_goods_add_callback',
  EVENT_PURCHASE_GOODS_DETAIL_CALLBACK: 'event_purchase_return_goods_detail_callback',
  EVENT_PURCHASE_SETTLEMENT_CALLBACK: 'event_purchase_return_settlement_callback',
  EVENT_PURCHASE_GOODS_MULTI_FLAVOR_ADD: 'event_purchase_return_goods_multi_flavor_add',
  EVENT_PURCHASE_ORDER_SELECT_FILTER_CONFIRM: 'event_purchase_return_order_select_filter_confirm',
} as const
