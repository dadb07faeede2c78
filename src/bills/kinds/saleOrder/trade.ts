import type { EditedLine } from '../../line-editor/rules'
import type { SentFields } from '../../lines/saveBody'
import type { SellingNames, SellingTrade } from '../selling/trade'
import type { Bill } from '@/api/bill'
import { omit } from 'es-toolkit'
import { billApi } from '@/api/bill'
import { CATS } from '@/common/config/bills'
import { figure } from '../../lines/calculation'
import { getBillSaveModel } from '../../lines/saveBody'
import { sumOf } from '../../lines/sum'
import { saleAmounts } from '../selling/amounts'
import { SOLD } from '../selling/body'
import { customers } from '../selling/customers'
import { ORDER_EVENTS, ORDER_KEYS } from './constants'
import { orderedLines } from './lines'
import { getPrintType } from './type'

const names: SellingNames = {
  keys: {
    add: ORDER_KEYS.SALE_BILL_ADD,
    data: ORDER_KEYS.SALE_BILL_DATA,
    party: ORDER_KEYS.SALE_CUSTOMER_DATA,
    partyChange: ORDER_KEYS.SALE_CUSTOMER_CHANGE,
    warehouse: ORDER_KEYS.SALE_WAREHOUSE_DATA,
    others: [ORDER_KEYS.SALE_SUPPLIER_DATA, ORDER_KEYS.SALE_ORDER_CUSTOMER, ORDER_KEYS.SALE_IN_ORDER_DATA],
  },
  pages: {
    goodsList: '/pages/saleOrder/add/goodsList',
    add: '/pages/saleOrder/add/add',
    edit: '/pages/saleOrder/edit/edit',
    detail: '/pages/saleOrder/detail/detail',
    lineView: '/pages/saleOrder/detail/goodsDetail',
  },
  listRefresh: ORDER_EVENTS.EVENT_SALE_LIST_REFRESH,
  goods: { page: '/pages/saleOrder/goods/select', key: ORDER_KEYS.SALE_BILL_DATA, event: ORDER_EVENTS.EVENT_SALE_GOODS_ADD_CALLBACK },
  line: { page: '/pages/saleOrder/goods/detail', key: ORDER_KEYS.SALE_GOODS_ITEM, event: ORDER_EVENTS.EVENT_SALE_GOODS_DETAIL_CALLBACK },
  settlement: { page: '/pages/saleOrder/settlement/settlement', key: ORDER_KEYS.SALE_BILL_DATA, event: ORDER_EVENTS.EVENT_SALE_SETTLEMENT_CALLBACK },

  typedKey: ORDER_KEYS.SALE_GOODS_TYPED,
  goodsFilter: { page: '/pages/saleOrder/goods/filter', key: ORDER_KEYS.SALE_GOODS_FILTER, event: ORDER_EVENTS.EVENT_SALE_GOODS_FILTER_CONFIRM },
  flavours: { page: '/pages/saleOrder/goods/multipleFlavors', key: ORDER_KEYS.SALE_MULTI_FLAVOR_PARAMS, event: ORDER_EVENTS.EVENT_SALE_GOODS_MULTI_FLAVOR_ADD },
  goodsSettings: { page: '/pages/saleOrder/goods/selectSetup', key: ORDER_KEYS.SALE_GOODS_SELECT_SETUP },
  lineSettings: { page: '/pages/saleOrder/goods/setup', key: ORDER_KEYS.SALE_GOODS_SETUP },
}

/** "销售金额": what the customer will pay for the goods. */
export function orderedAmount({ billDetail }: Bill): number {
  return sumOf(billDetail.map(orderedLines.amountOf))
}

/** An order is sent whole: the fields that are sent of a sale don't include theme, supplier, gifts and locks. */
function body(order: Bill): Bill {
  return {
    ...order,
    eraseOddAmount: figure(order.eraseOddAmount),
    receivableAmount: saleAmounts(order).due,
    // `batchQuantity` is only a note of the line's editor, not for the server.
    billDetail: order.billDetail.map((line: EditedLine) => omit(line, ['batchQuantity'])),
  }
}

/** What counts as a change. Other fields, such as the stock of a line, change without anybody's doing. */
const ENTERED: SentFields = {
  headerFields: [...SOLD.headerFields, 'title', 'supplierId', 'scopeType', 'isFixBrand'],
  lineFields: [...SOLD.lineFields, 'isGift', 'isLockInventory', 'basePrice', 'wholesalePrice', 'priceId', 'preferentialAmount'],
}

export const saleOrder: SellingTrade = {
  cat: CATS.SALE_ORDER,
  names,
  api: billApi(CATS.SALE_ORDER, { stock: CATS.SALE }),
  party: customers,
  lines: orderedLines,
  amounts: saleAmounts,
  body,
  entered: order => getBillSaveModel(body(order), ENTERED),
  printCat: getPrintType,
}
