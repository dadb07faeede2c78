import type { LoanInfo } from '@/api/loan'
import { ENV } from '@/common/config/constants'
import { ENDPOINTS } from '@/common/config/env'

export const CacheKey = { LOANINFO: 'loanInfo' }

export const productType = [{ text: '信贷产品' }, { text: '理财产品' }]

export const COMPANY_PAGE = '/pages/system/company/company?forward=back'

/** The `source` of a product that the home tab has offered. */
export const FROM_POP_UP = 'homeAdModal'

export const productUrl = (id = '') => `/pages/banking/productDetail?id=${encodeURIComponent(id)}`

/** Stands in for a status that could not be had. */
export const UNAVAILABLE: LoanInfo = {
  hasDataAuth: false,
  hasLimit: false,
  hasPreLimit: false,
  limitAmount: 10000,
  limitLeaveAmount: 8000,
  limitUsedAmount: 2000,
  loanApplyUrl: '',
  preLimitAmount: 10000,
  productId: '',
  limitStatus: 2,
  isBoss: true,
  isMakeOutBill: true,
  hasBaseMaterial: true,
  isError: true,
}

const inDevelopment = (sample: string) => ENV === 'dev' ? sample : ''

export const PARTNER_LINE: string = import.meta.env.VITE_LOAN_PARTNER_LINE || inDevelopment('本服务由样例金融公司提供')

/** A site without an address isn't offered. */
export const LOOKUP_SITES: { name: string, address: string }[] = [
  { name: '国家信息公开网', address: import.meta.env.VITE_CREDIT_LOOKUP_URL || inDevelopment(`${ENDPOINTS.dev.h5Url}loan/credit`) },
  { name: '执行信息公开网', address: import.meta.env.VITE_ENFORCEMENT_LOOKUP_URL || inDevelopment(`${ENDPOINTS.dev.h5Url}loan/enforcement`) },
].filter(({ address }) => address)
