import type { BillKey, Handled } from './bill'
import type { UnitType } from './goods'
import type { StockBill, StockLine } from './stockModel'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { listed } from './billModel'

export interface StockTakingBill extends StockBill {
  billStateName?: string
  /** The whole warehouse is counted: true, "true" or 1. */
  isAll?: boolean | string | number
  isAllChs?: string
  compareType?: string | number
  compareTypeChs?: string
  /** Ids of the counts that were merged into this one. */
  ids?: string[]
  /** Goods that are left out of the count. */
  takingNotBillDetail?: StockLine[]
  /** The profit/loss bill that was made of it. */
  gainLossId?: string
  gainLossBillNo?: string
}

type CountKey = BillKey & { operationSource?: number }

const BASE = 'bill/inventory'

function post<Answer>(path: string, data?: object) {
  return request<Answer>({ url: `${BASE}/${path}`, method: 'POST', data })
}

export const create = () => post<StockTakingBill>('create').then(listed)
export const getList = (query: PageQuery<object>) => post<Page<StockTakingBill>>('list/page', query)
export const save = (bill: StockTakingBill, tradeActionKind = 20) => post<StockTakingBill>(`save?tradeActionKind=${tradeActionKind}`, bill)

export function getDetail(id: string) {
  return request<StockTakingBill>({ url: `${BASE}/detail/byid`, data: { id } }).then(listed)
}

export function getUninventoryGoodsList(warehouseId: string) {
  return request<StockLine[] | null>({ url: `${BASE}/query/notinventory/goods`, data: { warehouseId } })
}

/** Reads counts that are to be merged, with their lines. */
export async function combine(ids: string[]) {
  const bills = await post<StockTakingBill[] | null>('query/details/byids', { ids, isQueryGoodsAll: true })
  return (bills ?? []).map(listed)
}

export function complete(goodsInfo: Pick<StockLine, 'unitQuantity' | 'goodsId' | 'unitType' | 'warehouseId'>[]) {
  return post<StockLine[] | null>('goods/auto/complete', { goodsInfo })
}

export const compare = (bills: CountKey[]) => post<Handled>('compare?issync=1', bills)
export const cancelCompare = (bills: CountKey[]) => post<Handled>('rescind/compare?issync=1', bills)
export const cancel = (bills: CountKey[]) => post<Handled>('cancel?issync=1', bills)
export const cancelProfit = (bills: CountKey[]) => post<Handled>('profit/loss/cancel?issync=1', bills)
export const inaction = (bills: CountKey[]) => post<Handled>('profit/loss/inactive?issync=1', bills)

/** Saves, compares and books in one step. It is done only when the answer is "S_OK". */
export const quickActive = (bill: StockTakingBill) => post<string>('quick/active', bill)

export function singleQuickActive(id: string) {
  return request<Handled>({ url: `${BASE}/quick/active/byid?issync=1`, data: { id } })
}

export function quickInactive(gainLossId: string) {
  return request<Handled>({ url: `${BASE}/quick/cancel?issync=1`, data: { gainLossId } })
}

/** The goods with this barcode, each with the unit that the barcode is for. */
export function getListByBarcode(unitBarcode: string, isStopped = false) {
  return request<Page<{ id: string, unitType: UnitType }>>({
    url: '/goods/price/mgnt/listPage',
    method: 'POST',
    data: {
      data: { scene: 20, status: isStopped, showUnitType: 0, busiState: [1, -1, -2], unitBarcode },
      page: { current: 1, size: 99, orders: [], total: 0 },
    },
  })
}
