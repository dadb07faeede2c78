import type { Customer } from '@/api/customer'
import type { Receipt, WriteoffRow } from '@/api/moneyModel'
import type { Choosable, SelectorParams } from '@/composables/selector/params'
import { cloneDeep, pick, pickBy } from 'es-toolkit'
import { toRaw } from 'vue'
import { getUserInfo } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { beginAt, draftOf, leftDraft, openDraft, startDraft } from '@/store/drafts'
import { isNew } from '../../../core/versions'
import { isOfType, partyOf, payerOf, RECEIPT_TYPE } from './types'
import { writeoffFields } from './writeoffs'

// The receipt that is being entered, for all pages of its chain. Only this module knows where it is kept.

const RECEIPT_BILL_DATA = 'receipt-formModel'
/** Written by the selector of parties. */
const PICKED_PARTY = 'receiptComegoList'

export type ReceiptForm = Partial<Receipt>

interface Entered {
  id: string
  form: ReceiptForm
  /** The user has typed something, though perhaps no party or amount yet: the receipt is worth keeping. */
  isTyped?: boolean
  /** What the settlement page held when the user left it, or the app ended. */
  payment?: object
  /** Where the detail page of the saved receipt goes back to. */
  destination?: string
}

const entered = () => openDraft<Entered>(RECEIPT_BILL_DATA)

/** A field without a value is removed. */
function store(part: Partial<Omit<Entered, 'id'>>): void {
  const draft = entered()
  const { form = {}, ...rest } = { ...draft && toRaw(draft.bill), ...part }
  const next: Entered = { ...rest, id: form.id ?? '', form: pickBy(form, value => value !== undefined) }
  if (draft)
    draft.replace(next)
  // A part alone is no receipt: the one that it belongs to was saved or given up, perhaps in another tab of the browser.
  else if (next.id)
    startDraft(RECEIPT_BILL_DATA, next)
}

/** Switches to the receipt in progress at `place`. The desk, each visited customer, a customer's account and the correction of a saved receipt have one each. */
export function enterAt(place: '' | 'dealings' | 'saved' | `visit${string}`): void {
  beginAt(RECEIPT_BILL_DATA, place)
  // From now on what was left there last counts, also if another tab of the browser has left it.
  leftDraft(RECEIPT_BILL_DATA)
  // A party that was picked for another receipt doesn't pay this one.
  storage.remove(PICKED_PARTY)
}

export function clearStorageAll(): void {
  entered()?.close()
  storage.remove(PICKED_PARTY)
}

/** Empty when no receipt is in progress. */
export function getFormModelStorage(): ReceiptForm {
  const draft = entered()
  return draft ? cloneDeep(toRaw(draft.bill).form) : {}
}

export function mergeFormModelStorage(part: ReceiptForm): void {
  store({ form: { ...getFormModelStorage(), ...part } })
}

/** Somebody has been chosen who pays, or something was typed. */
export function isWorthKeeping(): boolean {
  const { form, isTyped } = entered()?.bill ?? {}
  return Boolean(form?.id && (isTyped || form.receiptAmount || partyOf(form).id))
}

/** Whether this is still the receipt in progress. After its save, or once another was begun, a closing page must store nothing. */
export function isInProgress({ id }: ReceiptForm): boolean {
  return Boolean(id) && entered()?.bill.id === id
}

/** Whether the receipt in progress is a saved one, lent by its editor to the pages on which its parts are changed. */
export const isLent = () => entered()?.place === 'saved'

/** Goes on with a receipt that was begun on this phone, at whatever place, even if the server has it by now. */
export function takeUp(id: string): ReceiptForm | undefined {
  const draft = draftOf<Entered>(RECEIPT_BILL_DATA, id)
  // A draft that is left from correcting a saved receipt may be older than the server's version.
  if (!draft || (draft.place === 'saved' && !isNew(draft.bill.form)))
    return undefined
  beginAt(RECEIPT_BILL_DATA, draft.place)
  return getFormModelStorage()
}

/** Stores the receipt while it is typed, if it is still the one in progress. */
export function keepTyped(form: ReceiptForm): void {
  const draft = entered()
  if (!draft || !isInProgress(form))
    return
  Object.assign(draft.bill, { form: cloneDeep(form), isTyped: true })
  draft.changed()
}

/** Puts that receipt in the place of all that was entered or picked before. */
export function replaceForm(form: ReceiptForm): void {
  storage.remove(PICKED_PARTY)
  store({ form, payment: undefined, isTyped: undefined })
}

/** The chosen bills. */
export function getWriteoffs(): WriteoffRow[] {
  return getFormModelStorage().writeoffs ?? []
}

export function setWriteoffs(rows: WriteoffRow[]): void {
  mergeFormModelStorage(writeoffFields(rows))
}

export function getDestination(): string {
  return entered()?.bill.destination ?? ''
}

export function setDestination(destination: string): void {
  store({ destination })
}

/** What the settlement page had left unfinished. It can be taken only once. */
export function takeUnfinishedPayment<Kept extends object>(): Partial<Kept> {
  const kept = toRaw(entered()?.bill)?.payment
  if (kept)
    store({ payment: undefined })
  return cloneDeep(kept ?? {})
}

export function keepUnfinishedPayment(payment: object, isTyped = true): void {
  const draft = entered()
  if (!draft)
    return
  draft.bill.payment = cloneDeep(payment)
  draft.bill.isTyped ||= isTyped
  draft.changed()
}

// Type and party

/** Empties what belongs to one party alone. */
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

/** Empties what belongs to one type of receipt alone. Handler and department stay. */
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

/** Stores the form as a receipt of that type. A change of type clears what belonged to the old one. */
export function setType(form: ReceiptForm, receiptType: string, receiptTypeName: string): void {
  const typed = { ...form, receiptType, receiptTypeName, comegoTypeName: payerOf({ receiptType }).noun }
  if (changesType(form, receiptType))
    replaceForm({ ...typed, ...clearTypeData, summary: receiptTypeName })
  else
    store({ form: typed })
}

/** The address of the selector of those who can pay the receipt in progress. */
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

/** The user himself. */
export function ownHandler(): ReceiptForm {
  const user = getUserInfo()?.user
  return { handledBy: user?.employeeId, handledName: user?.employeeName, departmentId: user?.departmentId ?? '', departmentName: user?.departmentName ?? '' }
}

function handlerFor({ salesmanId, salesmanName, salesmanDeptId, salesmanDeptName }: Picked): ReceiptForm {
  return salesmanId
    ? { handledBy: salesmanId, handledName: salesmanName, departmentId: salesmanDeptId ?? '', departmentName: salesmanDeptName ?? '' }
    : ownHandler()
}

const OTHER_SIDES = { isSupplier: undefined, supplierId: undefined, supplierName: undefined, isOtherCompany: undefined, otherCompanyId: undefined, otherCompanyName: undefined }

/** Takes over the party that was picked on its selector. One party's bills and payments never come back under another. */
export function handleCustomer(): void {
  const form = getFormModelStorage()
  const [picked] = storage.get<Picked[]>(PICKED_PARTY) ?? []
  // It counts once: else a receipt in another tab of the browser would take it, too.
  if (picked)
    storage.remove(PICKED_PARTY)
  if (!form.id || !picked?.id || picked.id === partyOf(form).id || isOfType(form, RECEIPT_TYPE.CAPITAL))
    return
  const { comegoType, fields: [id, name] } = payerOf(form)
  const sides = Object.keys(OTHER_SIDES) as (keyof typeof OTHER_SIDES)[]
  store({ payment: undefined })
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
