import type { BusiSetup } from '@/common/types'
import { expect, it } from 'vitest'
import { paymentHint, paymentUrl } from './code'

it('hands the payment page its values in their order and just as they are', () => {
  const target = { tenantName: '东桥食品 批发', paymentId: '4', billId: '3', userId: '2', tenantId: '1' }
  expect(paymentUrl('https://pay.example/payment', target)).toBe('https://pay.example/payment?tenantId=1&userId=2&billId=3&paymentId=4&tenantName=东桥食品 批发')
})

it.each<[BusiSetup | undefined, string]>([
  [{ isExistWeChatFundAccount: true }, '请使用微信扫码进行支付'],
  [{ isExistAliPayFundAccount: true, isExistWeChatFundAccount: false }, '请使用支付宝扫码进行支付'],
  [{ isExistAliPayFundAccount: true, isExistWeChatFundAccount: true }, '请使用微信或支付宝扫码进行支付'],
  [{ isExistAliPayFundAccount: false }, '请使用微信或支付宝扫码进行支付'],
  [undefined, '请使用微信或支付宝扫码进行支付'],
])('with the accounts %o says: %s', (setup, hint) => {
  expect(paymentHint(setup)).toBe(hint)
})
