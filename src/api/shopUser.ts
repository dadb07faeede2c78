import { request } from '@/common/utils/request'

/** The online shop answers in JSON text, with a result of its own inside. */
export interface MallReply<Data> {
  /** 1 for a success; a number or its text. */
  Status: number | string
  Message: string
  Data: Data
}

export interface ShopUser {
  id: string
  /** "0" enabled, "1" disabled, "2" waits for review. */
  state: string
}

export interface ShopUserFilter {
  tenantId: string
  state?: string
  pagenum: number
  pagesize: number
}

/** With `showError` false nothing is shown, whatever goes wrong; the promise rejects all the same. */
export async function getUserInfoList(data: ShopUserFilter, showError = true): Promise<MallReply<{ rows: ShopUser[], Total: number }>> {
  const reply = await request<string>({
    url: 'getUserInfoList',
    method: 'POST',
    data,
    host: 'mallUrl',
    showError,
    errorMessageMode: showError,
  })
  return JSON.parse(reply)
}

/** The reply as text; parsed, its `Data.cxcbarcodeurl` is the address of the shop's QR code. */
export function getShopBarCode(data: { renterId: string }) {
  return request<string>({ url: 'getShopBarcode', data, host: 'mallUrl' })
}

export interface UserGroup {
  id: string
  name: string
  remark?: string
}

export async function getUserGroupList(data: { tenantId: string }): Promise<MallReply<UserGroup[]>> {
  return JSON.parse(await request<string>({ url: 'getUserGroupList', data, host: 'mallUrl' }))
}
