import type { PasswordReset } from '@/api/login'
import type { FieldChecks } from '@/composables/useFormCheck'
import { codeObjection, phoneObjection } from '@/common/utils/smsChecks'

/** Letters are welcome, digits and signs are a must. */
function isMixed(password: string): boolean {
  return /^[\x21-\x7E]*$/.test(password) && /\d/.test(password) && /[^a-z\d]/i.test(password)
}

/** `sentTo` tells which phone the last code went to. The code is good for that phone alone. */
export function resetChecks(sentTo: () => string | undefined): FieldChecks<PasswordReset> {
  return {
    phone: ({ phone }) => phoneObjection(phone),
    smsCode: ({ phone, smsCode, sessionId }) => codeObjection({ phone, code: smsCode, identificationCode: sessionId }, sentTo()),
    password({ password }) {
      if (!password)
        return '请输入新密码'
      if (password.length < 6 || password.length > 18)
        return '请确定新密码长度在6-18位之间'
      return isMixed(password) ? '' : '密码由6-18位的数字+字母+符号组成'
    },
  }
}
