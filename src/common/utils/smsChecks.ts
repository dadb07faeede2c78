import { isMobile } from './validate'

/** Each function returns what is wrong, as the user reads it, or an empty text if all is right. */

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

/** `sentTo` is the phone number that the last code was sent to: the code proves no other number. */
export function codeObjection({ phone, code, identificationCode }: SmsProof, sentTo?: string): string {
  if (!identificationCode)
    return '请先获取验证码'
  if (sentTo !== phone)
    return '请重新获取验证码'
  if (!code)
    return '请输入短信验证码'
  return code.length < 6 ? '请输入6位验证码' : ''
}
