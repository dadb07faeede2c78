import type { Names, Trade } from '../../trade/types'
import type { Customer } from '@/api/customer'
import { billApi } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { saleBody } from '../selling/body'
import { customers } from '../selling/customers'
import { soldLines } from '../selling/soldLines'
import { SALE_EVENTS, SALE_KEYS } from './constants'
import { saleAmounts } from './header'
import { originOf } from './origin'

const names: Names = {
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
}

export const sale: Trade<Customer> = {
  cat: CATS.SALE,
  names,
  api: billApi(CATS.SALE),
  party: customers,
  // What an order has paid for in advance is sold with a subsidy.
  lines: { ...soldLines, fresh: bill => originOf(bill).isSpecialFixedOrder ? { isSubsidy: true } : {} },
  amounts: saleAmounts,
  body: bill => saleBody(bill, saleAmounts(bill).due),
}
