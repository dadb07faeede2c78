import type { CustomerForm } from './model'
import type { CustomerAddress, CustomerContact } from '@/api/customer'
import type { Field, KnownOptions } from '@/composables/records/fields'
import { atMost, yesOrNo } from '@/composables/records/fields'
import { hasPeriod, isMonthly, monthDay } from '@/composables/records/settlement'
import { ValidateAccountingPeriodDays, validateAreaSize, validateDebtLimit, validateDiscountRate, validateName, validateZipCode } from './customerValidators'

type Fields = Field<CustomerForm>[]

export const IDENTITY: Fields = [
  { kind: 'text', label: '客户名称', key: 'name', long: true, required: '请输入客户名称', check: validateName },
  { kind: 'text', label: '客户编号', key: 'code', required: '请输入客户编号' },
  { kind: 'choice', label: '所属片区', key: 'customerAreaId', nameKey: 'customerAreaName', required: '请选择所属片区', from: { tree: 'customerArea', placeholder: '片区名称' } },
  { kind: 'choice', label: '客户类型', key: 'customerType', clearable: true, from: { words: 'customer_kind' } },
  { kind: 'choice', label: '客户等级', key: 'customerLevel', clearable: true, from: { words: 'customer_level' } },
  { kind: 'choice', label: '默认业务员', key: 'salesmanId', nameKey: 'salesmanName', clearable: true, from: { picker: 'employee' } },
  { kind: 'choice', label: '默认送货方式', key: 'deliveryMethod', nameKey: 'deliveryMethodChs', required: '请选择默认送货方式', from: { dictionary: 'delivery_method' } },
]

export const RELATIONS: Fields = [
  {
    kind: 'switch',
    label: '也是供应商',
    key: 'isSupplier',
    shown: ({ isChainStore }) => !isChainStore,
    changed: customer => customer.supplierId = customer.supplierName = '',
  },
  {
    kind: 'choice',
    label: '供应商',
    key: 'supplierId',
    nameKey: 'supplierName',
    required: '请选择供应商',
    shown: ({ isSupplier }) => isSupplier,
    from: {
      selector: 'supplier',
      storageKey: 'supplierList',
      params: { placeholder: '供应商编号/名称/电话/联系人', defaultQueryParam: { status: false, excludeUsing: true }, isShowAdd: false, backLevel: 2 },
    },
  },
  {
    kind: 'switch',
    label: '关联连锁客户',
    key: 'isChainStore',
    shown: ({ isSupplier }) => !isSupplier,
    changed: customer => customer.chainCustomerId = customer.chainCustomerName = '',
  },
  {
    kind: 'choice',
    label: '连锁客户',
    key: 'chainCustomerId',
    nameKey: 'chainCustomerName',
    required: '请选择连锁客户',
    shown: ({ isChainStore }) => isChainStore,
    from: {
      selector: 'chainCustomer',
      storageKey: 'chainCustomerList',
      params: { placeholder: '连锁客户编号/名称', defaultQueryParam: { status: false }, isShowAdd: true, backLevel: 2 },
    },
  },
]

/** The main address has a right of its own. */
export function reach(locks: { address: boolean, rest: boolean }): Fields {
  const locked = () => locks.rest
  return [
    { kind: 'text', label: '联系人', key: 'contacter', locked },
    { kind: 'text', label: '联系电话', key: 'phone', locked },
    { kind: 'place', label: '地址', key: 'address', locked: () => locks.address },
    { kind: 'picture', label: '门头照', key: 'iconPath', locked },
  ]
}

export const ATTACHMENTS: Fields = [{ kind: 'attachments', label: '附件上传', key: 'attachments' }]

export const USE: Fields = [{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true }]

export function terms(priceTypes: KnownOptions): Fields {
  return [
    { kind: 'choice', label: '价格顺序', key: 'priceOrderKind', nameKey: 'priceOrderKindChs', required: '请选择价格顺序', from: { dictionary: 'price_order_kind' } },
    { kind: 'choice', label: '价格类型', key: 'applySupplyPrice', nameKey: 'applySupplyPriceName', required: '请选择价格类型', from: priceTypes },
    { kind: 'number', label: '折扣率', key: 'discountRate', decimal: 0, unit: () => '%', required: '请输入折扣率', check: validateDiscountRate },
    { kind: 'choice', label: '结算方式', key: 'settlementMethod', nameKey: 'settlementMethodChs', required: '请选择结算方式', from: { dictionary: 'settlement_method' } },
    { kind: 'number', label: '账期天数', key: 'accountingPeriodDays', decimal: 0, shown: hasPeriod, required: '请输入账期天数', check: ValidateAccountingPeriodDays },
    { kind: 'choice', label: '对账日', key: 'reconciliationDate', shown: isMonthly, required: '请选择对账日', from: { options: monthDay } },
    { kind: 'choice', label: '打款日', key: 'paymentDate', shown: isMonthly, required: '请选择打款日', from: { options: monthDay } },
    { kind: 'number', label: '欠款限额', key: 'debtLimit', decimal: 2, check: validateDebtLimit },
    {
      kind: 'choice',
      label: '超限额处理规则',
      key: 'overrunRule',
      nameKey: 'overrunRuleChs',
      clearable: true,
      required: '请选择超限额处理规则',
      needed: ({ debtLimit }) => Number(debtLimit),
      from: { dictionary: 'customer_overrun_rule' },
    },
  ]
}

export const PAPERS: Fields = [
  { kind: 'choice', label: '预计发货日期', key: 'expectedDeliveryDateType', nameKey: 'expectedDeliveryDateTypeName', from: { dictionary: 'expected_delivery_date_type' } },
  { kind: 'text', label: '营业执照号', key: 'businessLicense' },
  { kind: 'text', label: '税号', key: 'dutyParagraph' },
  { kind: 'text', label: '法人', key: 'legalPerson' },
  { kind: 'number', label: '面积(m²)', key: 'areaSize', decimal: 2, check: validateAreaSize },
  { kind: 'text', label: '网站', key: 'website' },
  { kind: 'text', label: '邮箱', key: 'email' },
  { kind: 'digits', label: '邮编', key: 'zipCode', length: 10, check: validateZipCode },
  { kind: 'text', label: '传真', key: 'fax' },
  { kind: 'choice', label: '管理发票', key: 'isManageInvoices', from: { options: yesOrNo } },
  { kind: 'text', label: '备注', key: 'remarks', long: true },
]

export const BANK: Fields = [
  { kind: 'text', label: '开户银行', key: 'bankOfDeposit', long: true },
  { kind: 'text', label: '帐户名称', key: 'titleOfAccount', long: true },
  { kind: 'digits', label: '银行账号', key: 'bankAccount', length: 40 },
  { kind: 'text', label: '账户备注', key: 'accountRemark', long: true },
]

/** A stored text may be longer than the limit, as long as the user doesn't change it. */
function short(name: string, stored: Set<string>) {
  return (text: string) => !stored.has(text) && atMost(30, name)(text)
}

export function addressFields(stored: Set<string>): Field<CustomerAddress>[] {
  return [
    { kind: 'place', label: '地址', key: 'address', check: short('地址', stored), checksAtOnce: true },
    { kind: 'text', label: '联系人', key: 'contacter' },
    { kind: 'text', label: '联系电话', key: 'phone' },
    { kind: 'text', label: '备注', key: 'remarks', long: true },
  ]
}

export function contactFields(stored: Set<string>): Field<CustomerContact>[] {
  return [
    { kind: 'text', label: '姓名', key: 'name', check: short('姓名', stored), checksAtOnce: true },
    { kind: 'choice', label: '联系人职务', key: 'post', clearable: true, from: { words: 'contacter_post' } },
    { kind: 'text', label: '电话1', key: 'phone1' },
    { kind: 'text', label: '电话2', key: 'phone2' },
    { kind: 'text', label: '联系人备注', key: 'remarks', long: true },
  ]
}
