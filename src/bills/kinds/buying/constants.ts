import { ENTERED } from '../../core/sources'

/** Where a bill came from. */
export const PURCHASE_DATASOURCE_TYPE = {
  ...ENTERED,
  DEFINE_ORDER: 28,
  SPECIAL_ORDER: 29,
  COMMON_ORDER: 31,
  STORE: 50,
  PURCHASE_ORDER: 51,
} as const

/** `busiType` of a purchase order, and of a bill made from one. */
export const PURCHASE_ORDER_TYPE = { FIXED: 0, SPECIAL: 1, COMMON: 2 } as const

export const PURCHASE_PRICE_SOURCE = { QUOTATION: '报价单', MEMORY: '最近价格', PURCHASE: '1', RETAIL: '4', ORDER: '订单引入' } as const

/** `paymentType` of a payment line. The codes mean other things on the sale side. */
export const PAYMENT_TYPE = {
  FUND_ACCOUNT: 0,
  DEBTS: 1,
  PREPAYMENT: 2,
  DEDUCTION_SUPPLIER: 3,
  DEDUCTION_OTHER: 4,
} as const

export const COMEGO_TYPES = { CUSTOMER: 1, SUPPLIER: 2, COMEGO: 3, STAFF: 4 } as const

/** What an empty time of a bill stands for. */
export const TIME_HINT = '为空则为单据生效时间'
