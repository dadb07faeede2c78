import type { Count } from './count'
import type { StockLine } from '@/api/stockModel'
import type { Workplace } from '@/bills/kinds/stock/inProgress'
import type { GoodsLook } from '@/bills/kinds/stock/settings'
import type { StockGoods } from '@/bills/kinds/stock/useStockGoods'
import type { FilterPage } from '@/bills/list/filter'
import type { StateLook } from '@/bills/list/states'
import type { HandOver } from '@/composables/useHandOver'
import { pick } from 'es-toolkit'
import { getDetail } from '@/api/stockTaking'
import { STATES } from '@/bills/core/actions'
import { FROM_APP } from '@/bills/core/sources'
import { restWith } from '@/bills/core/versions'
import { switchesOf } from '@/bills/kinds/stock/settings'
import { CATS } from '@/common/config/bills'
import { RANGE } from '@/common/utils/dateRange'
import { hasPermission } from '@/common/utils/permission'
import { countedSince, excludedOf, isWhole } from './count'

export const CacheKey = {
  INVENTORY_LIST_QUERY: 'inventory_check_list_query',
  INVENTORY_ADD_SET: 'inventory_check_add_set',
  INVENTORY_BILL_DATA: 'inventory_check_bill_data',
  INVENTORY_GOODS_SELECT_SET: 'inventory_check_goods_select_set',
  INVENTORY_GOODS_SELECT_FILTER: 'inventory_check_goods_select_filter',
  INVENTORY_GOODS_SELECT_DATA: 'inventory_check_goods_select_data',
  INVENTORY_GOODS_ITEM: 'inventory_check_goods_item',
  INVENTPRY_PDA_MATCH_GOODS: 'inventory_check_pda_match_goods',
}

export const EventKey = {
  INVENTORY_LIST_FILTER_BACK: 'inventory_check_list_filter_back',
  INVENTORY_ACTION_BACK: 'inventory_check_action_back',
  INVENTORY_GOODS_SELECT_BACK: 'inventory_check_goods_select_back',
  INVENTORY_GOODS_ITEM_BACK: 'inventory_check_goods_item_back',
  INVENTORY_PDA_SELECT_GOODS: 'inventory_check_pda_select_goods',
} as const

export const SAVED = STATES.SAVED.code
export const COMPARED = STATES.COMPARE.code
export const CANCELLED = STATES.INVALID.code
export const GENERATED = STATES.GEN_GAIN_LOSS.code
export const BOOKED = STATES.GAIN_LOSS_VALID.code

export const statusMap: Record<number, StateLook | undefined> = {
  [SAVED]: { text: '已保存', color: '#1A8BFF' },
  [COMPARED]: { text: '已比对', color: '#FF2F74' },
  [CANCELLED]: { text: '已作废', color: '#8896B0' },
  [GENERATED]: { text: '已生成盈亏', color: '#FAAD14' },
  [BOOKED]: { text: '盈亏已生效', color: '#52C41A' },
}

export const maySave = () => hasPermission('bill:inventory:save')

const HEADER = ['warehouseId', 'compareType', 'billNo', 'businessTime', 'handledBy', 'departmentId', 'summary', 'remarks', 'attachments'] as const
const LINE = ['goodsId', 'unitType', 'unitQuantity', 'quantity', 'remarks'] as const

/** All that the user can change on a count. Two versions of a count are the same if they agree in all of this. */
function changeable(count: Count): object {
  const [billDetail, takingNotBillDetail, entered] = [count.billDetail, excludedOf(count), count.entered].map(lines => (lines ?? []).map(line => pick(line, LINE)))
  return { ...pick(count, HEADER), isAll: isWhole(count), billDetail, takingNotBillDetail, entered, codes: (count.codes ?? []).map(({ code }) => code) }
}

// Choosing another warehouse drops the counted lines: what is counted then is a new count, though it still has the id of the stored one.
const sharesOnlyId = (stored: Count, count: Count) => stored.billDetail.length > 0 && stored.warehouseId !== count.warehouseId

/** A new count for goods that the last one can't take any more. Partial, since a whole one would report all others as missing. Gets its id when sent. */
async function beginPartial(): Promise<Partial<Count>> {
  return { ...FROM_APP, id: '', billCatId: CATS.INVENTORY.id, isAll: false, isAllChs: '局部盘点', takingNotBillDetail: [], tblActions: {} }
}

export const detailAddress = (id: string) => `/pages/inventoryCheck/detail/index?id=${id}`

export const counts: Workplace<Count> = {
  cat: CATS.INVENTORY,
  key: CacheKey.INVENTORY_BILL_DATA,
  savedKey: CacheKey.INVENTORY_GOODS_SELECT_DATA,
  page: '/pages/inventoryCheck/add/index',
  detail: detailAddress,
  body: changeable,
  create: beginPartial,
  read: getDetail,
  added: (stored, count) => restWith(count, sharesOnlyId(stored, count) ? count.billDetail : countedSince(stored, count)),
  sharesOnlyId,
  ownOnly: ['isAll', 'isAllChs', 'takingNotBillDetail', 'entered', 'codes'],
  news: EventKey.INVENTORY_ACTION_BACK,
}

export const formAddress = (id: string) => `${counts.page}?id=${id}`
export const profitAddress = (gainLossId = '') => `/pages/inventoryProfitLoss/detail?billId=${gainLossId}`

export function comparisonAddress(id: string, billState: number): string {
  return `/pages/inventoryProfitLoss/comparison?billId=${id}&billState=${billState}`
}

/** For a page that closes when it opens the comparison: going back from there opens the count's detail page. */
export function freshComparisonAddress(id: string): string {
  return `${comparisonAddress(id, SAVED)}&page=${encodeURIComponent(detailAddress(id))}`
}

export const formSettings = {
  key: CacheKey.INVENTORY_ADD_SET,
  page: '/pages/inventoryCheck/add/set',
  switches: switchesOf({ billNo: '显示单据编号', department: '显示部门', summary: '显示摘要', desc: '显示备注', attachment: '显示附件' }, false),
}

export const goodsSettings = {
  key: CacheKey.INVENTORY_GOODS_SELECT_SET,
  page: '/pages/inventoryCheck/goods/set',
  switches: switchesOf({ image: '显示商品图片', tag: '显示商品标签', name: '显示商品名称', barcode: '显示商品条码', code: '显示商品编码', standards: '显示商品规格' }),
}

/** Never shows the stock in the books: the user is to count without knowing it. */
export function goodsLookOf({ image, tag, name, barcode, code, standards }: Record<string, boolean>): GoodsLook {
  return { showGoodsImg: image, showGoodsLabel: tag, showGoodsName: name, showGoodsBarcode: barcode, showGoodsCode: code, showGoodsSpecs: standards }
}

export const countGoods: StockGoods = {
  cat: CATS.INVENTORY,
  filter: { page: '/pages/inventoryCheck/goods/filter', key: CacheKey.INVENTORY_GOODS_SELECT_FILTER, event: EventKey.INVENTORY_GOODS_SELECT_BACK },
  settings: goodsSettings,
  anyStock: null,
  keepsFilters: true,
}

export const LINE_EDITOR: HandOver<StockLine, StockLine[]> = {
  page: '/pages/inventoryCheck/goods/detail',
  key: CacheKey.INVENTORY_GOODS_ITEM,
  event: EventKey.INVENTORY_GOODS_ITEM_BACK,
}

export const FLAVOURS: HandOver<StockLine, StockLine[]> = { ...LINE_EDITOR, page: '/pages/inventoryCheck/goods/favour' }

/** Asks which of several goods with the same barcode was scanned. Answers null if the user doesn't want it counted again, undefined if he chose none. */
export const MATCHES: HandOver<{ lines: StockLine[], countedIds: string[] }, StockLine | null | undefined> = {
  page: '/pages/inventoryCheck/add/goods/select',
  key: CacheKey.INVENTPRY_PDA_MATCH_GOODS,
  event: EventKey.INVENTORY_PDA_SELECT_GOODS,
}

/** Asked when goods are scanned that were counted before. Further scans wait for the answer. */
export const RAISE_QUESTION = { content: '列表中已添加该商品，是否增加对应数量？', maskClick: false }

/** Asked before goods with a typed quantity are left out of the count: the quantity is lost. */
export const COUNTED_QUESTION = { title: '提示', content: '存在已填写数量商品，是否继续?' }

export const dateTypeList = [
  { value: '10', label: '盘点日期' },
  { value: '15', label: '创建日期' },
  { value: '30', label: '作废日期' },
  { value: '40', label: '修改日期' },
  { value: '53', label: '比对日期' },
]

export const listFilter = {
  range: RANGE.LAST_30_DAYS,
  filterPage: {
    page: '/pages/inventoryCheck/list/filter',
    key: CacheKey.INVENTORY_LIST_QUERY,
    event: EventKey.INVENTORY_LIST_FILTER_BACK,
  } as FilterPage,
}
