import type { BusiSetup } from '@/common/types'

interface PaymentTarget {
  tenantId: string
  userId: string
  billId: string
  paymentId: string
  tenantName: string
}

/** The address in the QR code. The payment page expects its values unencoded. */
export function paymentUrl(site: string, { tenantId, userId, billId, paymentId, tenantName }: PaymentTarget): string {
  const values = Object.entries({ tenantId, userId, billId, paymentId, tenantName })
  return `${site}?${values.map(pair => pair.join('=')).join('&')}`
}

/** Which app the customer needs. Both are named if the tenant has an account for each, or for neither. */
export function paymentHint({ isExistAliPayFundAccount, isExistWeChatFundAccount }: BusiSetup = {}): string {
  if (Boolean(isExistAliPayFundAccount) === Boolean(isExistWeChatFundAccount))
    return '请使用微信或支付宝扫码进行支付'
  return isExistAliPayFundAccount ? '请使用支付宝扫码进行支付' : '请使用微信扫码进行支付'
}
