import type { Operator } from '@/api/operator'
import { omit } from 'es-toolkit'
import { getOpratorList } from '@/api/operator'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { askUser } from '@/common/utils/plugin'
import { present } from '@/composables/records/present'
import { ofTab } from '@/platform/tab-storage'
import { doubts } from '@/store/doubts'

const KEY = ofTab('operator-infoModel')

/** Not stored with the record. `code` is the SMS code in a form, and otherwise the operator's number, which no page needs from here. */
const SMS_PROOF = ['code', 'identificationCode', 'isNeedSmsCode']

export type StoredOperator = Partial<Omit<Operator, 'code'>>

/** The operator whom the list, the info page and the forms hand to each other. */
export function operFormModelStorage(mode?: 'set', record: StoredOperator = {}): StoredOperator {
  if (mode === 'set')
    setStorageByKey(KEY, omit(record as Record<string, unknown>, SMS_PROOF))
  return getStorageByKey<Operator>(KEY)
}

/** What the server has of him. No request reads a single operator: he is searched by his phone or his name, or among all. */
export async function findOperator(id: string | undefined, keywords = ''): Promise<Operator | undefined> {
  const page = await getOpratorList({ data: { keywords }, page: { current: 1, size: 9999 } })
  return page?.records?.find(operator => operator.id === id)
}

/** The operator handed over, as the server has him: another manager may have changed him since, even his name. */
export async function readOperator(): Promise<StoredOperator> {
  const { id, name } = operFormModelStorage()
  const found = await findOperator(id, name) ?? await findOperator(id).then(present)
  return operFormModelStorage('set', found)
}

export const isInDoubt = ({ id = '' }: StoredOperator) => doubts.has(id)

const WARNINGS = {
  phone: '变更手机号将导致原手机号不能登录本公司账号，请确认是否继续？',
  save: '未经验证码验证的手机号，有可能输入错误导致他人登录系统造成信息泄露，请确认手机号正确再继续！',
}

export function saveConfirm(kind: keyof typeof WARNINGS): Promise<boolean> {
  return askUser({ title: '提示', content: WARNINGS[kind], maskClick: false })
}
