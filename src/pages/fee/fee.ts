import type { FeeBill, FeeDetail } from '@/api/moneyModel'
import type { Rest } from '@/bills/core/versions'
import type { MoneyType } from '@/bills/kinds/money/moneyType'
import { omit, pick } from 'es-toolkit'
import { feeApi } from '@/api/fee'
import { FROM_APP } from '@/bills/core/sources'
import { countData } from '@/bills/kinds/money/sums'
import { figure } from '@/bills/lines/calculation'
import { CATS } from '@/common/config/bills'
import { getBusiSetup } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { ofTab } from '@/platform/tab-storage'
import { paymentLines, paymentsOf } from './payments'

/** The typed fees that need a new bill. A line that shares its item or its amount with a stored one only corrects that. */
function restOf({ details: stored = [] }: FeeBill, typed: FeeBill): Rest<FeeBill> | undefined {
  const isKnown = (line: FeeDetail) => stored.some(({ incomeExpenditureCode, reimburseAmount }) =>
    incomeExpenditureCode === line.incomeExpenditureCode || figure(reimburseAmount) === figure(line.reimburseAmount))
  const { details = [] } = typed
  const added = details.filter(line => !isKnown(line))
  const isAll = added.length === details.length
  return added.length ? { words: `${added.length}项费用`, bill: isAll ? typed : { ...typed, details: added, payments: {} }, isAll } : undefined
}

/** A bill with its payments as the settlement form gives them, so that two versions can be compared. */
export function withOwnPayments(bill: FeeBill): FeeBill {
  return { ...bill, payments: paymentsOf(paymentLines(bill.payments)) }
}

export const fees: MoneyType<FeeBill> = {
  cat: CATS.FEE_EXPENSE,
  api: feeApi,
  baseUrl: 'bill/fee/expense',
  routes: { list: 'pages/fee/list/list', info: 'pages/fee/info/info', edit: 'pages/fee/edit/edit' },
  // Spelt like this wherever they are heard.
  events: { list: '_exe_list_refrsh', info: '_exe_info_refrsh' },
  draftKey: '_fee_bill_add_',
  body: feeBody,
  loaded: withOwnPayments,
  partyOf: () => undefined,
  restOf,
  pause: 500,
}

export const SAVE_RIGHT = 'bill:fee:expense:save'

/** The storage key under which the settlement page finds its bill. */
export const ACTIVE_SETTLEMENT = ofTab('_fee_active_settltment')

/** Whether the tenant settles a fee bill only as it takes effect, on a page of its own. */
export function getFeeSettleMustActived(): boolean {
  return Boolean(getBusiSetup()?.feeSettleMustActived)
}

/** Hands the bill to the settlement page, and gives that page's address. With `isStored`, only the payments are saved there. */
export function settlementUrl(bill: FeeBill, isStored: boolean): string {
  storage.set(ACTIVE_SETTLEMENT, bill)
  return `/pages/fee/settlement/index${isStored ? '?addEdit=false' : ''}`
}

export function infoUrl({ id, billId = id }: FeeBill): string {
  return `/${fees.routes.info}?id=${billId}`
}

export function itemName({ incomeExpenditureFullName, incomeExpenditureName }: FeeDetail): string {
  return (incomeExpenditureFullName || incomeExpenditureName).replace(/^\//, '').replaceAll('/', '-')
}

const SENT = [
  'id',
  'billId',
  'billNo',
  'businessTime',
  'summary',
  'remarks',
  'attachments',
  'handledBy',
  'handledName',
  'departmentId',
  'departmentName',
  'customerId',
  'customerName',
  'brandId',
  'brandName',
  'salerBy',
  'salerName',
  'carId',
  'licensePlate',
  'paymentFundAccountAmount',
  'paymentOffsetOtherReceivableAmount',
  'paymentOtherCompanyAmount',
] as const

const FEE = ['incomeExpenditureCode', 'incomeExpenditureName', 'incomeExpenditureFullName', 'reimburseAmount', 'remarks'] as const

/** What a save sends. */
export function feeBody(bill: FeeBill): FeeBill {
  const details = (bill.details ?? []).map(line => pick(line, FEE))
  return {
    ...pick(bill, SENT),
    ...FROM_APP,
    details,
    reimburseAmount: countData(details, 'reimburseAmount'),
    payments: omit(bill.payments ?? {}, ['offsetOtherReceivableDetails']),
  }
}
