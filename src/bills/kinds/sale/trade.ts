import type { SellingNames, SellingTrade } from '../selling/trade'
import { billApi } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { saleAmounts } from '../selling/amounts'
import { saleBody } from '../selling/body'
import { SALE_EVENTS, SALE_KEYS } from '../selling/constants'
import { customers } from '../selling/customers'
import { originOf } from '../selling/origin'
import { soldLines } from '../selling/soldLines'

const names: SellingNames = {
  keys: {
    add: SALE_KEYS.SALE_BILL_ADD,
    data: SALE_KEYS.SALE_BILL_DATA,
    party: SALE_KEYS.SALE_CUSTOMER_DATA,
    partyChange: SALE_KEYS.SALE_CUSTOMER_CHANGE,
    warehouse: SALE_KEYS.SALE_WAREHOUSE_DATA,
    others: [SALE_KEYS.SALE_ORDER_CUSTOMER, SALE_KEYS.SALE_IN_ORDER_DATA],
  },
  pages: {
    goodsList: '/pages/sale/add/goodsList',
    add: '/pages/sale/add/add',
    edit: '/pages/sale/edit/edit',
    detail: '/pages/sale/detail/detail',
    lineView: '/pages/sale/detail/goodsDetail',
  },
  listRefresh: SALE_EVENTS.EVENT_SALE_LIST_REFRESH,
  goods: { page: '/pages/sale/goods/select', key: SALE_KEYS.SALE_BILL_DATA, event: SALE_EVENTS.EVENT_SALE_GOODS_ADD_CALLBACK },
  line: { page: '/pages/sale/goods/detail', key: SALE_KEYS.SALE_GOODS_ITEM, event: SALE_EVENTS.EVENT_SALE_GOODS_DETAIL_CALLBACK },
  settlement: { page: '/pages/sale/settlement/settlement', key: SALE_KEYS.SALE_BILL_DATA, event: SALE_EVENTS.EVENT_SALE_SETTLEMENT_CALLBACK },

  typedKey: SALE_KEYS.SALE_GOODS_TYPED,
  goodsFilter: { page: '/pages/sale/goods/filter', key: SALE_KEYS.SALE_GOODS_FILTER, event: SALE_EVENTS.EVENT_SALE_GOODS_FILTER_CONFIRM },
  flavours: { page: '/pages/sale/goods/multipleFlavors', key: SALE_KEYS.SALE_MULTI_FLAVOR_PARAMS, event: SALE_EVENTS.EVENT_SALE_GOODS_MULTI_FLAVOR_ADD },
  goodsSettings: { page: '/pages/sale/goods/selectSetup', key: SALE_KEYS.SALE_GOODS_SELECT_SETUP },
  lineSettings: { page: '/pages/sale/goods/setup', key: SALE_KEYS.SALE_GOODS_SETUP },
}

export const sale: SellingTrade = {
  cat: CATS.SALE,
  names,
  api: billApi(CATS.SALE),
  party: customers,
  // Goods of a prepaid order are sold with a subsidy.
  lines: { ...soldLines, fresh: bill => originOf(bill).isSpecialFixedOrder ? { isSubsidy: true } : {} },
  amounts: saleAmounts,
  body: bill => saleBody(bill, saleAmounts(bill).due),
}
