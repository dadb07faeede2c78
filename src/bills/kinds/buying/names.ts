import type { FlavourQuery } from '../../choosing/choice'
import type { GoodsSettings } from '../../choosing/goodsSetup'
import type { GoodsFilter } from '../../choosing/useGoodsSearch'
import type { LineSettings } from '../../line-editor/editing'
import type { Names } from '../../trade/types'
import type { Line } from '@/api/bill'
import type { PlainNews } from '@/common/utils/news'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { Choosable } from '@/composables/selector/params'
import type { HandOver } from '@/composables/useHandOver'

/** Which documents are offered to make a new bill from. */
export interface SourceFilter {
  keywords: string
  /** Nothing until the full filter has been confirmed. */
  pickerDate?: DateSelection
  supplierList: Choosable[]
  warehouseList: Choosable[]
  operatorList: Choosable[]
}

export interface BuyingNames extends Names {
  /** Storage key of the brands to which a special order limits the goods: their filter offers no others. */
  brandsKey: string
  goodsFilter: HandOver<GoodsFilter>
  flavours: HandOver<FlavourQuery, Line[]>
  goodsSettings: GoodsSettings
  lineSettings: LineSettings
  /** The documents that a new bill can be made from: their list, its filter, and the goods of one. */
  sources: { list: string, filter: HandOver<SourceFilter>, goods: string }
}

/** Goods on offer have one quantity field each, with a choice of unit and type. The user can't change that. */
const ONE_FIELD = { catalog: false, brand: false, multiUnit: false, gift: false, quantityStepper: false }

/** The storage keys that purchases and their returns both need, each type with its own spelling. */
type Key
  = | 'PURCHASE_BILL_ADD'
    | 'PURCHASE_BILL_DATA'
    | 'PURCHASE_SUPPLIER_DATA'
    | 'PURCHASE_SUPPLIER_CHANGE'
    | 'PURCHASE_WAREHOUSE_DATA'
    | 'PURCHASE_GOODS_SETUP'
    | 'PURCHASE_GOODS_SELECT_SETUP'
    | 'PURCHASE_GOODS_FILTER'
    | 'PURCHASE_GOODS_FILTER_BRANDS'
    | 'PURCHASE_GOODS_ITEM'
    | 'PURCHASE_GOODS_TYPED'
    | 'PURCHASE_MULTI_FLAVOR_PARAMS'
    | 'PURCHASE_ORDER_SELECT_FITER'

type Event
  = | 'EVENT_PURCHASE_GOODS_FILTER_CONFIRM'
    | 'EVENT_PURCHASE_GOODS_ADD_CALLBACK'
    | 'EVENT_PURCHASE_GOODS_DETAIL_CALLBACK'
    | 'EVENT_PURCHASE_SETTLEMENT_CALLBACK'
    | 'EVENT_PURCHASE_GOODS_MULTI_FLAVOR_ADD'
    | 'EVENT_PURCHASE_ORDER_SELECT_FILTER_CONFIRM'

/** The names for purchases, or for their returns: both have the same pages, each type in its own `folder`. */
export function namesIn(folder: string, keys: Record<Key, string>, events: Record<Event, string> & { EVENT_PURCHASE_LIST_REFRESH: PlainNews }): BuyingNames {
  return {
    keys: {
      add: keys.PURCHASE_BILL_ADD,
      data: keys.PURCHASE_BILL_DATA,
      party: keys.PURCHASE_SUPPLIER_DATA,
      partyChange: keys.PURCHASE_SUPPLIER_CHANGE,
      warehouse: keys.PURCHASE_WAREHOUSE_DATA,
    },
    pages: {
      goodsList: `${folder}/add/goodsList`,
      add: `${folder}/add/add`,
      edit: `${folder}/edit/index`,
      detail: `${folder}/detail/index`,
      lineView: `${folder}/detail/goods`,
    },
    listRefresh: events.EVENT_PURCHASE_LIST_REFRESH,
    goods: { page: `${folder}/goods/select`, key: keys.PURCHASE_BILL_DATA, event: events.EVENT_PURCHASE_GOODS_ADD_CALLBACK },
    line: { page: `${folder}/goods/detail`, key: keys.PURCHASE_GOODS_ITEM, event: events.EVENT_PURCHASE_GOODS_DETAIL_CALLBACK },
    settlement: { page: `${folder}/settlement/settlement`, key: keys.PURCHASE_BILL_DATA, event: events.EVENT_PURCHASE_SETTLEMENT_CALLBACK },

    typedKey: keys.PURCHASE_GOODS_TYPED,
    brandsKey: keys.PURCHASE_GOODS_FILTER_BRANDS,
    goodsFilter: { page: `${folder}/goods/filter`, key: keys.PURCHASE_GOODS_FILTER, event: events.EVENT_PURCHASE_GOODS_FILTER_CONFIRM },
    flavours: { page: `${folder}/goods/multipleFlavors`, key: keys.PURCHASE_MULTI_FLAVOR_PARAMS, event: events.EVENT_PURCHASE_GOODS_MULTI_FLAVOR_ADD },
    goodsSettings: { page: `${folder}/goods/selectSetup`, key: keys.PURCHASE_GOODS_SELECT_SETUP, fixed: ONE_FIELD },
    lineSettings: { page: `${folder}/goods/setup`, key: keys.PURCHASE_GOODS_SETUP },
    sources: {
      list: `${folder}/order/list/index`,
      filter: { page: `${folder}/order/list/filter`, key: keys.PURCHASE_ORDER_SELECT_FITER, event: events.EVENT_PURCHASE_ORDER_SELECT_FILTER_CONFIRM },
      goods: `${folder}/order/goods/select`,
    },
  }
}
