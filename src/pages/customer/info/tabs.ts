import type { Customer, CustomerAddress, CustomerContact } from '@/api/customer'
import type { Field, Tab } from '@/composables/records/fields'
import { block, texts } from '@/composables/records/fields'
import { hasPeriod, isMonthly } from '@/composables/records/settlement'
import { numberToChinese } from './numberToChinese'

const BASIC: Field<Customer>[][] = [
  texts<Customer>({
    客户名称: 'name',
    客户编号: 'code',
    所属片区: 'customerAreaName',
    客户类型: 'customerType',
    客户等级: 'customerLevel',
    默认业务员: 'salesmanName',
    默认送货方式: 'deliveryMethodChs',
  }),
  [
    { kind: 'switch', label: '也是供应商', key: 'isSupplier', shown: ({ isSupplier, isChainStore }) => isSupplier || !isChainStore },
    { kind: 'text', label: '供应商', key: 'supplierName', shown: ({ isSupplier }) => isSupplier },
    { kind: 'switch', label: '关联连锁客户', key: 'isChainStore', shown: ({ isSupplier }) => !isSupplier },
    { kind: 'text', label: '连锁客户', key: 'chainCustomerName', shown: ({ isSupplier, isChainStore }) => isChainStore && !isSupplier },
  ],
  [
    { kind: 'text', label: '联系人', key: 'contacter' },
    { kind: 'text', label: '联系电话', key: 'phone', calls: true },
    { kind: 'place', label: '地址', key: 'address' },
    { kind: 'picture', label: '门头照', key: 'iconPath' },
    { kind: 'attachments', label: '附件', key: 'attachments' },
  ],
  [{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true }],
]

const TERMS: Field<Customer>[] = [
  ...texts<Customer>({ 价格顺序: 'priceOrderKindChs', 价格类型: 'applySupplyPriceName', 折扣率: 'discountRate', 结算方式: 'settlementMethodChs' }),
  { kind: 'text', label: '账期天数', key: 'accountingPeriodDays', shown: hasPeriod },
  { kind: 'text', label: '对账日', key: 'reconciliationDate', shown: isMonthly },
  { kind: 'text', label: '打款日', key: 'paymentDate', shown: isMonthly },
  ...texts<Customer>({ 欠款限额: 'debtLimit', 超限额处理规则: 'overrunRuleChs' }),
]

const PAPERS: Field<Customer>[] = [
  ...texts<Customer>({
    '预计发货日期': 'expectedDeliveryDateTypeName',
    '营业执照号': 'businessLicense',
    '税号': 'dutyParagraph',
    '法人': 'legalPerson',
    '面积(m²)': 'areaSize',
    '网站': 'website',
    '邮箱': 'email',
    '邮编': 'zipCode',
    '传真': 'fax',
  }),
  { kind: 'fact', label: '管理发票', text: ({ isManageInvoices }) => isManageInvoices ? '是' : '否' },
  { kind: 'text', label: '备注', key: 'remarks' },
]

const BANK = texts<Customer>({ 开户银行: 'bankOfDeposit', 帐户名称: 'titleOfAccount', 银行账号: 'bankAccount', 账户备注: 'accountRemark' })

const ADDRESS: Field<Partial<CustomerAddress>>[] = [
  { kind: 'place', label: '地址', key: 'address' },
  { kind: 'text', label: '联系人', key: 'contacter' },
  { kind: 'text', label: '联系电话', key: 'phone', calls: true },
  { kind: 'text', label: '备注', key: 'remarks' },
]

const CONTACT: Field<Partial<CustomerContact>>[] = [
  { kind: 'text', label: '姓名', key: 'name' },
  { kind: 'text', label: '联系人职务', key: 'post' },
  { kind: 'text', label: '电话1', key: 'phone1', calls: true },
  { kind: 'text', label: '电话2', key: 'phone2', calls: true },
  { kind: 'text', label: '联系人备注', key: 'remarks' },
]

/** A list without rows shows an empty one. */
function rowsTab<Row>(text: string, rows: Partial<Row>[] | undefined, fields: Field<Partial<Row>>[]): Tab {
  const shown = rows?.length ? rows : [{}]
  return { text, blocks: shown.map((row, index) => block<Partial<Row>>(row, fields, { title: text + numberToChinese(index + 1) })) }
}

export function tabsOf(customer: Customer): Tab[] {
  return [
    { text: '基本', blocks: BASIC.map(fields => block(customer, fields)) },
    { text: '结算', blocks: [block(customer, TERMS)] },
    { text: '辅助', blocks: [block(customer, PAPERS), block(customer, BANK)] },
    rowsTab<CustomerAddress>('地址', customer.customerAddresss, ADDRESS),
    rowsTab<CustomerContact>('联系人', customer.customerContacters, CONTACT),
  ]
}
