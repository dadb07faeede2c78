import type { ChainCustomer } from '@/api/chainCustomer'
import type { Field } from '@/composables/records/fields'
import { mapValues } from 'es-toolkit'
import { atMost } from '@/composables/records/fields'
import { hasPeriod, isMonthly, monthDay, SETTLEMENT } from '@/composables/records/settlement'

export function blankChain() {
  return {
    id: '',
    name: '',
    code: '',
    settlementMethod: SETTLEMENT.CASH,
    accountingPeriodDays: '',
    reconciliationDate: '',
    paymentDate: '',
    contacter: '',
    phone: '',
    remarks: '',
    bankOfDeposit: '',
    titleOfAccount: '',
    bankAccount: '',
    address: '',
    isStop: false,
  }
}

type ChainForm = ReturnType<typeof blankChain>

/** Takes only the form's own fields. What the form keeps as text becomes text, whatever the server sends. */
export function formOf(chain: ChainCustomer): ChainForm {
  return mapValues(blankChain(), (blank, key) => typeof blank === 'string' ? String(chain[key] ?? '') : chain[key] ?? blank) as ChainForm
}

function followMethod(chain: ChainForm) {
  chain.accountingPeriodDays = hasPeriod(chain) ? '30' : ''
  if (!isMonthly(chain))
    chain.reconciliationDate = chain.paymentDate = ''
}

const onlyDigits = (name: string) => (text: string) => /\D/.test(text) && `${name}仅可输入数字`

export const BASIC: Field<ChainForm>[] = [
  { kind: 'text', label: '名称', key: 'name', long: true, maxlength: 50, placeholder: '请输入连锁客户名称', required: '请输入连锁客户名称', check: atMost(50, '连锁客户名称') },
  { kind: 'text', label: '编号', key: 'code', maxlength: 10, placeholder: '请输入连锁客户编号', required: '请输入连锁客户编号', check: atMost(10, '连锁客户编号') },
  { kind: 'choice', label: '结算方式', key: 'settlementMethod', required: '请选择结算方式', from: { dictionary: 'settlement_method' }, changed: followMethod },
  { kind: 'number', label: '账期天数', key: 'accountingPeriodDays', decimal: 0, shown: hasPeriod, required: '账期天数不能为空' },
  { kind: 'choice', label: '对账日', key: 'reconciliationDate', shown: isMonthly, required: '请选择对账日', from: { options: monthDay } },
  { kind: 'choice', label: '打款日', key: 'paymentDate', shown: isMonthly, required: '请选择打款日', from: { options: monthDay } },
  { kind: 'text', label: '联系人', key: 'contacter', maxlength: 30, placeholder: '请输入联系人', check: atMost(30, '联系人') },
  {
    kind: 'digits',
    label: '联系电话',
    key: 'phone',
    length: 30,
    placeholder: '请输入联系电话',
    check: text => atMost(20, '联系电话')(text) || onlyDigits('联系电话')(text),
  },
  { kind: 'text', label: '地址', key: 'address', long: true, maxlength: 100, placeholder: '请输入地址', check: atMost(100, '地址') },
  { kind: 'text', label: '备注', key: 'remarks', long: true, maxlength: 300 },
]

export const ACCOUNT: Field<ChainForm>[] = [
  { kind: 'text', label: '开户银行', key: 'bankOfDeposit', long: true },
  { kind: 'text', label: '账户名称', key: 'titleOfAccount', long: true },
  { kind: 'digits', label: '银行账号', key: 'bankAccount', length: 40, check: onlyDigits('银行账号') },
  { kind: 'switch', label: '启停用', key: 'isStop', inverse: true },
]
