import type { Named } from '../../../settlement/types'
import type { Num } from '@/api/bill'
import type { Receipt } from '@/api/moneyModel'
import type { SelectorPage } from '@/composables/selector/params'

/** `receiptType`, which the server sends as a number or as its text. */
export const RECEIPT_TYPE = { DEBT: 0, REBATE: 1, DEPOSIT: 2, LOAN: 3, OTHER_RECEIVABLE: 4, OTHER: 5, CAPITAL: 6 }

export const TYPE_NAMES = ['收客户欠款', '收供应商现金返利', '收保证金', '收借入资金', '收其他应收', '其他收款', '收投入资本']

type OfType = Pick<Receipt, 'receiptType'>

export function isOfType({ receiptType }: OfType, ...types: Num[]): boolean {
  return types.map(String).includes(String(receiptType))
}

/** Whether a receipt of this type pays open bills of its party. */
export function writesOff(receipt: OfType): boolean {
  return isOfType(receipt, RECEIPT_TYPE.DEBT, RECEIPT_TYPE.REBATE, RECEIPT_TYPE.OTHER_RECEIVABLE)
}

/** Those who can pay a receipt. */
interface Payer {
  comegoType: 1 | 2 | 3
  noun: string
  fields: ['customerId', 'customerName'] | ['supplierId', 'supplierName'] | ['otherCompanyId', 'otherCompanyName']
  selector: SelectorPage
  placeholder: string
  isShowAdd: boolean
  promptContent: string
}

const CUSTOMER: Payer = {
  comegoType: 1,
  noun: '客户',
  fields: ['customerId', 'customerName'],
  selector: 'allCustomer',
  placeholder: '客户名称/客户编号/联系人/电话/地址',
  isShowAdd: true,
  promptContent: '切换客户会清空表单所有数据，并根据当前客户自动载入经手人和部门，是否切换？',
}

const SUPPLIER: Payer = {
  comegoType: 2,
  noun: '供应商',
  fields: ['supplierId', 'supplierName'],
  selector: 'supplier',
  placeholder: '供应商名称/供应商编号/联系人/电话/地址',
  isShowAdd: false,
  promptContent: '切换供应商会清空表单所有数据，是否切换？',
}

const OTHER_COMPANY: Payer = {
  comegoType: 3,
  noun: '其他往来单位',
  fields: ['otherCompanyId', 'otherCompanyName'],
  selector: 'otherDealingsUnits',
  placeholder: '往来单位名称/往来编号',
  isShowAdd: false,
  promptContent: '切换其他往来单位会清空表单所有数据，是否切换？',
}

export function payerOf(receipt: OfType): Payer {
  if (isOfType(receipt, RECEIPT_TYPE.DEBT))
    return CUSTOMER
  return isOfType(receipt, RECEIPT_TYPE.REBATE) ? SUPPLIER : OTHER_COMPANY
}

/** Who pays the receipt. The id is empty while nobody is chosen. */
export function partyOf(receipt: Partial<Receipt>): Named {
  const [id, name] = payerOf(receipt).fields
  return { id: receipt[id] ?? '', name: receipt[name] ?? '' }
}

/** The kind of party that must be chosen before bills and payments; empty when none is missing. Capital comes from nobody that we keep an account of. */
export function missingParty(receipt: Partial<Receipt>): string {
  return isOfType(receipt, RECEIPT_TYPE.CAPITAL) || partyOf(receipt).id ? '' : payerOf(receipt).noun
}
