import type { BillKey } from './bill'
import type { StockBill } from './stockModel'
import type { Page, PageQuery } from '@/common/utils/request'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { actionOf } from './bill'
import { listed } from './billModel'

export interface DispatchBill extends StockBill {
  outWarehouseId?: string
  outWarehouseName?: string
  inWarehouseId?: string
  inWarehouseName?: string
  /** 0 at cost, 1 at prices of its own. */
  allocateType: number
  allocateTypeChs?: string
  /** 10 waits to be sent, 20 on its way, 30 received. */
  dispatchState?: number
  costAmount?: number
  allocateAmount?: number
  unitQuantityAssistTotal?: string
}

export interface DispatchPage extends Page<DispatchBill> {
  aggregate?: { billStateAggr?: { billStateName: string, billStateCount: number, billStateAmount?: number }[] }
}

const BASE = CATS.DISPATCH.baseUrl

export function create() {
  return request<DispatchBill>({ url: `${BASE}/create`, method: 'POST', data: {} }).then(listed)
}

export function getList(query: PageQuery<object>) {
  return request<DispatchPage>({ url: `${BASE}/list/page`, method: 'POST', data: query })
}

export function save(bill: Partial<DispatchBill>, tradeActionKind = 20, ignoreError = false) {
  const billDetail = bill.billDetail?.map((line, index) => ({ ...line, sortValue: index + 1 }))
  return request<DispatchBill>({ url: `${BASE}/save?tradeActionKind=${tradeActionKind}&ignoreError=${ignoreError}`, method: 'POST', data: { ...bill, billDetail } })
}

export function getBillDetail(id: string) {
  return request<DispatchBill>({ url: `${BASE}/detail/byid`, data: { id, isQueryGoodsAll: true } }).then(listed)
}

export const doAction = actionOf(CATS.DISPATCH)

/** Resolves with a new bill, which is not stored yet. */
export function copy(bill: BillKey) {
  return request<DispatchBill>({ url: `${BASE}/copy`, method: 'POST', data: bill }).then(listed)
}
