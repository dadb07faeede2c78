import type { WriteoffBills } from './writeoffs'
import type { Customer } from '@/api/customer'
import type { Receipt, WriteoffRow } from '@/api/moneyModel'
import type { Choosable, SelectorParams } from '@/composables/selector/params'
import { pick } from 'es-toolkit'
import { getUserInfo } from '@/common/utils/auth'
import { getStorageByKey, setStorageByKey } from '@/common/utils/encodedStorage'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { isOfType, partyOf, payerOf, RECEIPT_TYPE } from './types'
import { handleSelect, writeoffFields } from './writeoffs'

// The receipt that is being entered goes from page to page through the storage. Only this module knows how.

const RECEIPT_BILL_DATA = 'receipt-formModel'
const WRITEOFF_BILLS = 'writeoffBills'
/** Written by the selector of parties. */
const PICKED_PARTY = 'receiptComegoList'
const ADD_PARAMS = 'add-params'
const RECEIPT_ADD_TEMPORARY_PAYMENT = 'receipt-add-temporary-payment'

export type ReceiptForm = Partial<Receipt>

function remove(...keys: string[]) {
  keys.forEach(key => storage.remove(key))
}

export function clearStorageAll(): void {
  remove(RECEIPT_BILL_DATA, WRITEOFF_BILLS, PICKED_PARTY, ADD_PARAMS, RECEIPT_ADD_TEMPORARY_PAYMENT)
}

/** Empty when no receipt is in progress. */
export function getFormModelStorage(): ReceiptForm {
  return getStorageByKey<Receipt>(RECEIPT_BILL_DATA)
}

/** A field without a value is removed. */
export function mergeFormModelStorage(part: ReceiptForm): void {
  setStorageByKey(RECEIPT_BILL_DATA, { ...getFormModelStorage(), ...part })
}

/** A page that closes after the save, or after another receipt was begun, has nothing to store. */
export function isInProgress({ id }: ReceiptForm): boolean {
  return Boolean(id) && getFormModelStorage().id === id
}

/** Puts that receipt in the place of all that was entered or picked before. */
export function replaceForm(form: ReceiptForm): void {
  remove(WRITEOFF_BILLS, PICKED_PARTY, RECEIPT_ADD_TEMPORARY_PAYMENT)
  setStorageByKey(RECEIPT_BILL_DATA, form)
  if (form.writeoffs?.length)
    setStorageByKey(WRITEOFF_BILLS, handleSelect(form.writeoffs))
}

// The chosen bills

export function getWriteoffs(): WriteoffRow[] {
  return getStorageByKey<WriteoffBills>(WRITEOFF_BILLS).data?.total ?? []
}

/** The form follows at once: it always says what the pages show. */
export function setWriteoffs(rows: WriteoffRow[]): void {
  setStorageByKey(WRITEOFF_BILLS, handleSelect(rows))
  mergeFormModelStorage(writeoffFields(rows))
}

// Where the detail page of the saved receipt goes back to

export function getDestination(): string {
  return storage.get<{ destUrl?: string }>(ADD_PARAMS)?.destUrl ?? ''
}

export function setDestination(route: string): void {
  storage.set(ADD_PARAMS, { destUrl: route })
}

// What the settlement page held when the user stepped back from it

/** It is handed out once. */
export function takeUnfinishedPayment<Kept extends object>(): Partial<Kept> {
  const kept = getStorageByKey<Kept>(RECEIPT_ADD_TEMPORARY_PAYMENT)
  remove(RECEIPT_ADD_TEMPORARY_PAYMENT)
  return kept
}

export function keepUnfinishedPayment(kept: object): void {
  setStorageByKey(RECEIPT_ADD_TEMPORARY_PAYMENT, kept)
}

// Type and party

/** What belongs to one party, and to no other. */
const clearSettlementData: ReceiptForm = {
  writeoffs: [],
  receivableAmount: undefined,
  writeoffReceivableAmount: 0,
  writeoffOtherReceivableAmount: 0,
  writeoffExpensesAmount: 0,
  payments: {},
  receiptAmount: undefined,
  eraseOddAmount: undefined,
  remarks: '',
  summary: '',
}

/** What belongs to one type of receipt. Handler and department stay. */
const clearTypeData: ReceiptForm = {
  ...clearSettlementData,
  customerId: undefined,
  customerName: '',
  supplierId: undefined,
  supplierName: '',
  otherCompanyId: undefined,
  otherCompanyName: '',
  isSupplier: undefined,
  isOtherCompany: undefined,
  differenceAmount: undefined,
  incomeExpenditureCode: undefined,
  incomeExpenditureName: undefined,
}

export function changesType(form: ReceiptForm, receiptType: string): boolean {
  return (form.receiptType ?? null) !== null && !isOfType(form, receiptType)
}

/** Stores the form as a receipt of that type. Of another type nothing is left. */
export function setType(form: ReceiptForm, receiptType: string, receiptTypeName: string): void {
  const typed = { ...form, receiptType, receiptTypeName, comegoTypeName: payerOf({ receiptType }).noun }
  if (changesType(form, receiptType))
    replaceForm({ ...typed, ...clearTypeData, summary: receiptTypeName })
  else
    setStorageByKey(RECEIPT_BILL_DATA, typed)
}

/** The selector of those who can pay the stored receipt. */
export function partySelectorUrl(params: SelectorParams): string {
  const form = getFormModelStorage()
  const { selector, placeholder, isShowAdd, promptContent } = payerOf(form)
  const party = partyOf(form)
  return selectorUrl(selector, {
    list: party.id && party.name ? [party] : [],
    defaultQueryParam: { excludeChain: true, excludeUsing: false, needSalesManDept: true, status: false },
    storageKey: PICKED_PARTY,
    isPrompt: true,
    placeholder,
    isShowAdd,
    promptContent,
    ...params,
  })
}

type Picked = Choosable & Partial<Customer>

function handlerFor({ salesmanId, salesmanName, salesmanDeptId, salesmanDeptName }: Picked): ReceiptForm {
  const user = getUserInfo()?.user
  return salesmanId
    ? { handledBy: salesmanId, handledName: salesmanName, departmentId: salesmanDeptId ?? '', departmentName: salesmanDeptName ?? '' }
    : { handledBy: user?.employeeId, handledName: user?.employeeName, departmentId: user?.departmentId ?? '', departmentName: user?.departmentName ?? '' }
}

const OTHER_SIDES = { isSupplier: undefined, supplierId: undefined, supplierName: undefined, isOtherCompany: undefined, otherCompanyId: undefined, otherCompanyName: undefined }

/** Takes over the party that was picked on its selector. One party's bills and payments never come back under another. */
export function handleCustomer(): void {
  const form = getFormModelStorage()
  const [picked] = storage.get<Picked[]>(PICKED_PARTY) ?? []
  if (!form.id || !picked?.id || picked.id === partyOf(form).id || isOfType(form, RECEIPT_TYPE.CAPITAL))
    return
  const { comegoType, fields: [id, name] } = payerOf(form)
  const sides = Object.keys(OTHER_SIDES) as (keyof typeof OTHER_SIDES)[]
  remove(WRITEOFF_BILLS, RECEIPT_ADD_TEMPORARY_PAYMENT)
  mergeFormModelStorage({
    ...clearSettlementData,
    summary: form.receiptTypeName,
    ...isOfType(form, RECEIPT_TYPE.DEBT) && { ...OTHER_SIDES, ...pick(picked, sides) },
    comegoType,
    [id]: picked.id,
    [name]: picked.name,
    ...handlerFor(picked),
  })
}
