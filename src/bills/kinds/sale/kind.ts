import type { BillKind } from '../../core/types'
import { CATS } from '@/common/config/bills'
import { SALE_LINE } from '../selling/saleLine'
import { isReturned } from '../selling/saleTypes'
import { saleSettle } from '../selling/settlementRoads'
import { saleBar, saleMenu, saleQuestion } from './buttons'
import { saleCard } from './card'
import { saleChoice } from './choice'
import { SALE_EVENTS, SALE_KEYS } from './constants'
import { saleEditing } from './editing'
import { additionsTo, saleAmounts, saleFacts, saleSums, settledOnSale, showsSettlement } from './header'

export const sale: BillKind = {
  cat: CATS.SALE,
  keys: {
    add: SALE_KEYS.SALE_BILL_ADD,
    data: SALE_KEYS.SALE_BILL_DATA,
    party: SALE_KEYS.SALE_CUSTOMER_DATA,
    partyChange: SALE_KEYS.SALE_CUSTOMER_CHANGE,
    warehouse: SALE_KEYS.SALE_WAREHOUSE_DATA,
    line: SALE_KEYS.SALE_GOODS_ITEM,
    lineSetup: SALE_KEYS.SALE_GOODS_SETUP,
    goodsSetup: SALE_KEYS.SALE_GOODS_SELECT_SETUP,
    goodsFilter: SALE_KEYS.SALE_GOODS_FILTER,
    flavours: SALE_KEYS.SALE_MULTI_FLAVOR_PARAMS,
    typed: SALE_KEYS.SALE_GOODS_TYPED,
  },
  events: {
    listRefresh: SALE_EVENTS.EVENT_SALE_LIST_REFRESH,
    settled: SALE_EVENTS.EVENT_SALE_SETTLEMENT_CALLBACK,
    goodsFilter: SALE_EVENTS.EVENT_SALE_GOODS_FILTER_CONFIRM,
    goodsAdded: SALE_EVENTS.EVENT_SALE_GOODS_ADD_CALLBACK,
    lineEdited: SALE_EVENTS.EVENT_SALE_GOODS_DETAIL_CALLBACK,
    flavoursAdded: SALE_EVENTS.EVENT_SALE_GOODS_MULTI_FLAVOR_ADD,
  },
  pages: {
    goodsSelect: '/pages/sale/goods/select',
    goodsFilter: '/pages/sale/goods/filter',
    goodsSelectSetup: '/pages/sale/goods/selectSetup',
    goodsList: '/pages/sale/add/goodsList',
    lineEditor: '/pages/sale/goods/detail',
    lineSetup: '/pages/sale/goods/setup',
    flavours: '/pages/sale/goods/multipleFlavors',
    add: '/pages/sale/add/add',
    edit: '/pages/sale/edit/edit',
    detail: '/pages/sale/detail/detail',
    lineView: '/pages/sale/detail/goodsDetail',
    settlement: '/pages/sale/settlement/settlement',
  },
  texts: {
    draftPrompt: '您当前有尚未保存的销售单，是否继续编辑？',
    customerPrompt: '更换客户，将会根据新客户的类型更新所选商品的价格和折扣信息或者清空所选商品，是否确定要更换客户？',
  },
  choice: saleChoice,
  line: SALE_LINE,
  editing: saleEditing,
  needsReason: isReturned,
  amounts: saleAmounts,
  sums: saleSums,
  facts: saleFacts,
  settled: settledOnSale,
  additions: additionsTo,
  showsSettlement,
  bar: saleBar,
  menu: saleMenu,
  question: saleQuestion,
  settle: saleSettle,
  card: saleCard,
}
