import type { Operator } from '@/api/operator'
import { omit } from 'es-toolkit'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { askUser } from '@/common/utils/plugin'

const KEY = 'operator-infoModel'

/** In a form `code` is the SMS code. No page that reads the record needs the operator's number. */
const SMS_PROOF = ['code', 'identificationCode', 'isNeedSmsCode']

export type StoredOperator = Partial<Omit<Operator, 'code'>>

/** The operator whom the list, the info page and the forms hand to each other. */
export function operFormModelStorage(mode?: 'set', record: StoredOperator = {}): StoredOperator {
  if (mode === 'set')
    setStorageByKey(KEY, omit(record as Record<string, unknown>, SMS_PROOF))
  return getStorageByKey<Operator>(KEY)
}

const WARNINGS = {
  phone: '变更手机号将导致原手机号不能登录本公司账号，请确认是否继续？',
  save: '未经验证码验证的手机号，有可能输入错误导致他人登录系统造成信息泄露，请确认手机号正确再继续！',
}

export function saveConfirm(kind: keyof typeof WARNINGS): Promise<boolean> {
  return askUser({ title: '提示', content: WARNINGS[kind], maskClick: false })
}
