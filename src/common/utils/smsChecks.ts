import { isMobile } from './validate'

/** Each says what is wrong, as the user reads it, and is empty when nothing is. */

export function phoneObjection(phone?: string): string {
  if (!phone)
    return '请输入手机号'
  return isMobile(phone) ? '' : '请输入有效的手机号'
}

interface SmsProof {
  phone: string
  code: string
  identificationCode: string
}

/** `sentTo` is the phone that the last code went to: it proves no other. */
export function codeObjection({ phone, code, identificationCode }: SmsProof, sentTo?: string): string {
  if (!identificationCode)
    return '请先获取验证码'
  if (sentTo !== phone)
    return '请重新获取验证码'
  if (!code)
    return '请输入短信验证码'
  return code.length < 6 ? '请输入6位验证码' : ''
}
