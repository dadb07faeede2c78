import type { OperatorSave } from '@/api/operator'
import type { Field } from '@/composables/records/fields'
import { codeObjection, phoneObjection } from '@/common/utils/smsChecks'
import { storage } from '@/common/utils/storage'

/** A phone number, and what proves that it is the right one. */
export interface PhoneProof {
  phone: string
  isNeedSmsCode: boolean
  code: string
  identificationCode: string
}

export const blankProof = (): PhoneProof => ({ phone: '', isNeedSmsCode: true, code: '', identificationCode: '' })

export const PHONE_RULES = { required: phoneObjection(''), check: phoneObjection }

/** The switch and, while it is on, the code. The page puts a `code-button` with the same key into its slot `sms`. */
export function codeFields<M extends PhoneProof>(proof: M, sentToKey: string): Field<M>[] {
  const objection = (code: string) => codeObjection({ ...proof, code }, storage.peek<string>(sentToKey))
  const isOn = ({ isNeedSmsCode }: M) => isNeedSmsCode
  const required = objection('')
  return [
    { kind: 'switch', label: '验证码', key: 'isNeedSmsCode', required, needed: isOn, changed: model => model.code = '' },
    { kind: 'digits', label: '短信验证码', key: 'code', length: 6, slot: 'sms', placeholder: '请输入验证码', shown: isOn, required, check: objection },
  ]
}

/** What the operator's form and the form for a new phone number both send. */
export function loginOf(form: PhoneProof & { id?: string, employeeId?: string }): OperatorSave {
  const { id = '', employeeId, phone, isNeedSmsCode, code, identificationCode } = form
  return { id, employeeId, phone, isNeedSmsCode, ...isNeedSmsCode && { code, identificationCode } }
}
