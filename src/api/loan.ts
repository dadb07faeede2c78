import { MANAGE_HOST, request } from '@/common/utils/request'

/** Where a tenant stands with the finance partner. Amounts are in yuan. */
export interface LoanInfo {
  /** The company's data is complete. */
  hasBaseMaterial?: boolean
  /** The tenant has started its bookkeeping (开账). */
  isMakeOutBill?: boolean
  hasPreLimit?: boolean
  preLimitAmount?: number | string | null
  hasLimit?: boolean
  /** 1: the tenant can draw on its credit limit. */
  limitStatus?: number | string
  limitAmount?: number
  limitLeaveAmount?: number
  limitUsedAmount?: number
  /** The partner may read the tenant's figures. */
  hasDataAuth?: boolean
  productId?: string
  loanApplyUrl?: string
  isBoss?: boolean
  isPopup?: boolean
  /** Never sent by the server: the status could not be had. */
  isError?: boolean
}

export interface LoanProduct {
  id: string
  name: string
  slogan?: string
  /** Joined by commas. */
  tags?: string
  /** In ten thousand yuan. */
  limitAmount?: number
  term?: string
  rate?: string
  guaranteeType?: string
  /** Codes, joined by commas. */
  payType?: string
  /** The first one is the introduction, in HTML. */
  richTextList?: { text: string }[]
  /** It is applied for at `fixUrl`. */
  isFixUrl?: boolean
  fixUrl?: string
}

export interface LoanQuery {
  /** Empty for the tenant's current status. */
  productIdList: string[]
  /** The server may answer although the partner has failed. */
  ignoreThirdError: boolean
}

export function getLoanInfo(query: LoanQuery) {
  return request<LoanInfo[] | null>({ url: 'loan/limit/status', method: 'POST', data: query })
}

export function getProducts(query: { queryAll: boolean, status: boolean, isOnline: boolean }) {
  return request<LoanProduct[] | null>({ url: 'loan/product/anon/detail/list', method: 'POST', data: query, host: MANAGE_HOST })
}

export function getProductDetail(id: string) {
  return request<LoanProduct | null>({ url: 'loan/product/anon/byid', data: { id }, host: MANAGE_HOST })
}

/** The address of the partner's application. */
export function getXqbLoanUrl() {
  return request<string | null>({ url: 'loan/apply/url/xqb' })
}

export function getApprovalAmount(tenantId: string) {
  return request({ url: `sys/loan/pre/approval?tenantId=${tenantId}`, method: 'POST', errorMessageMode: false })
}
