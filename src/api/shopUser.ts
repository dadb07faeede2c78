import type { RequestOptions } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** The online shop answers in JSON text, with a result of its own inside. */
export interface MallReply<Data = unknown> {
  /** 1 for a success, as a number or as text. */
  Status: number | string
  Message: string
  Data: Data
}

export interface ShopUser {
  id: string
  UID?: string
  UName: string
  Nick?: string
  Phone: string
  /** His password in the clear: it is never shown, logged or stored. */
  Pwd?: string
  CustomerID?: string | null
  CustomerName?: string | null
  CustomerNumber?: string | null
  /** The ids of his groups and their names, each joined by commas. */
  UserGroupID?: string
  UserGroupName?: string
  /** 0 enabled, 1 disabled, 2 waiting for review, as a number or as text. */
  state: string | number
  /** The shop sends it with a user; the app doesn't send it back. */
  State?: unknown
  remark?: string
  tenantId: string
  CreateTime?: string
  TradeTime?: string
  LoginTime?: string
}

interface ShopUserFilter {
  tenantId: string
  search?: string
  state?: string
  states?: string[]
  groupid?: string
  pagenum: number
  pagesize: number
}

export interface UserGroup {
  id: string
  name: string
  remark?: string
}

interface Users {
  /** Their ids. */
  UID: string[]
  tenantId: string
}

const UNREADABLE: MallReply = { Status: 0, Message: '商城数据异常', Data: null }

/** A reply that can't be read counts as a refusal. Its text holds passwords, and the parser's error would quote it. */
async function askMall<Data>(options: RequestOptions): Promise<MallReply<Data>> {
  const text = await request<string>({ ...options, host: 'mallUrl' })
  try {
    return JSON.parse(text) ?? UNREADABLE
  }
  catch {
    return UNREADABLE as MallReply<Data>
  }
}

export function getUserInfoList(data: ShopUserFilter) {
  return askMall<{ rows: ShopUser[], Total: number }>({ url: 'getUserInfoList', method: 'POST', data })
}

export function saveUserInfo(user: ShopUser) {
  return askMall({ url: 'saveUserInfo', method: 'POST', data: user })
}

/** `State` 0 enables them, 1 disables them. */
export function batchUpdateStateUserInfo(data: Users & { State: number }) {
  return askMall({ url: 'batchUpdateStateUserInfo', method: 'POST', data })
}

export function batchReviewUserInfo(data: Users) {
  return askMall({ url: 'batchReviewUserInfo', method: 'POST', data })
}

export function getUserGroupList(data: { tenantId: string }) {
  return askMall<UserGroup[]>({ url: 'getUserGroupList', data })
}

/** The reply as text; parsed, its `Data.cxcbarcodeurl` is the address of the shop's QR code. */
export function getShopBarCode(data: { renterId: string }) {
  return request<string>({ url: 'getShopBarcode', data, host: 'mallUrl' })
}
