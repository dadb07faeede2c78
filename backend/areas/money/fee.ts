import type { Action, Check } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Kept } from './moneyBill'
import type { FeeBill } from '@/api/moneyModel'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { paidBy } from '../../bills/payments'
import { SAVED } from '../../bills/states'
import { ACTION } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { among, containedIn, equalTo } from '../../kit/records'
import { incomeExpenditureItems } from '../../master/funds'
import { setupOf } from '../../system/setup'
import {
  amountFilters,
  checkPostings,
  dated,
  intoAccounts,
  MONEY_STATES,
  moneyActions,
  NO_TRAIL,
  offsetDetails,
  opposite,
  requireSum,
  reversedLines,
  sumUnder,
  unnumbered,
  usedByOthers,
  usedUp,
  withHeader,
} from './moneyBill'

export type StoredFee = Kept<FeeBill>

/** Approvals are given at the desk; the app only shows how far they are. */
export const IN_APPROVAL = 1
export const PASSED = 2
const stateNames = { [IN_APPROVAL]: '审批中', [PASSED]: '已审批' }

const settlesLater = (tenant: Tenant) => Boolean(setupOf(tenant).feeSettleMustActived)

function feeActions(): Record<string, Action<StoredFee>> {
  const usual = moneyActions<StoredFee>('bill:fee:expense')
  const active = { ...usual.active, from: [...usual.active.from ?? [], PASSED] }
  return {
    ...usual,
    active: { ...active, isOffered: (_, { tenant }) => !settlesLater(tenant) },
    settleAndActivate: {
      ...pick(active, ['name', 'right', 'from']),
      code: ACTION.settleAndActivate,
      standsFor: ACTION.active,
      isOffered: (_, { tenant }) => settlesLater(tenant),
    },
  }
}

/** In the order of the dictionary "frp_payment_type": the filter `paymentTypes` finds an amount by its place. */
function amountsOf({ payments = {} }: StoredFee) {
  return {
    paymentFundAccountAmount: paidBy(payments.fundAccounts),
    paymentOffsetOtherReceivableAmount: paidBy(payments.offsetOtherReceivables),
    paymentOtherCompanyAmount: paidBy(payments.otherCompanys),
  }
}

function complete(bill: StoredFee, tenant: Tenant): StoredFee {
  const items = incomeExpenditureItems(tenant).rows
  const details = (bill.details ?? []).map((line, index) => {
    const { name = '', fullName } = items.find(({ code }) => code === line.incomeExpenditureCode) ?? {}
    return { ...line, id: `${bill.id}-${index}`, incomeExpenditureName: name, incomeExpenditureFullName: fullName }
  })
  const offsetOtherReceivableDetails = offsetDetails(tenant, bill.payments?.offsetOtherReceivables)
  return {
    ...withHeader(tenant, bill, stateNames),
    ...amountsOf(bill),
    details,
    incomeExpenditureName: details.map(({ incomeExpenditureName }) => incomeExpenditureName).join(','),
    reimburseAmount: rounded(sumOf(details, ({ reimburseAmount }) => reimburseAmount)),
    payments: { ...bill.payments, offsetOtherReceivableDetails },
  }
}

function postings({ id, details = [], payments = {} }: StoredFee): Posting[] {
  const { fundAccounts, offsetOtherReceivables = [], otherCompanys = [] } = payments
  return [
    ...details.map(({ incomeExpenditureCode: of, reimburseAmount }): Posting => ({ book: 'result', of, amount: opposite(reimburseAmount) })),
    ...intoAccounts(fundAccounts, -1),
    ...offsetOtherReceivables.map(({ otherCompanyId: of = '', recepayableId: item = '', paymentAmount }) =>
      usedUp({ book: 'otherReceivable', of, item }, paymentAmount)),
    ...otherCompanys.map(({ otherCompanyId: of = '', paymentAmount }): Posting => ({ book: 'otherPayable', of, item: id, amount: rounded(paymentAmount) })),
  ]
}

const checkFee: Check<StoredFee> = (bill, { tenant, stage }) => {
  const { details = [], reimburseAmount = 0 } = bill
  if (!details.length || details.some(({ incomeExpenditureName }) => !incomeExpenditureName))
    throw new Refusal('请选择费用项')
  if (stage === 'effect' || !settlesLater(tenant))
    requireSum(rounded(sumOf(Object.values(amountsOf(bill)), amount => amount)), reimburseAmount, '费用金额')
}

export const fee = billType<StoredFee>({
  cat: CATS.FEE_EXPENSE,
  prefix: 'FY',
  calls: ['list', 'write', 'copy'],
  states: { ...MONEY_STATES, [IN_APPROVAL]: 'holds', [PASSED]: 'holds' },
  stateNames,
  waiting: { [SAVED]: '已保存未生效', [PASSED]: '已审批未生效' },
  actions: feeActions(),
  start: unnumbered,
  complete,
  checks: [checkFee, checkPostings(postings)],
  objection: usedByOthers,
  postings,
  listed: dated,

  // A copy leaves out the bills that the fee was offset against: they are used up.
  copy: bill => ({
    ...pick(bill, ['handledBy', 'departmentId', 'summary', 'remarks', 'customerId', 'brandId', 'brandName', 'salerBy', 'salerName', 'carId', 'licensePlate', 'details']),
    payments: pick(bill.payments ?? {}, ['fundAccounts', 'otherCompanys']),
  }),

  reverse: ({ details, payments = {} }) => ({
    ...NO_TRAIL,
    details: details?.map(line => ({ ...line, reimburseAmount: opposite(line.reimburseAmount) })),
    payments: {
      fundAccounts: reversedLines(payments.fundAccounts),
      offsetOtherReceivables: reversedLines(payments.offsetOtherReceivables),
      otherCompanys: reversedLines(payments.otherCompanys),
    },
  }),

  filters: () => ({
    keywords: containedIn('billNo', 'summary', 'remarks', 'incomeExpenditureName', 'handledName'),
    ...amountFilters<StoredFee>('reimburseAmount', ({ reimburseAmount }) => reimburseAmount),
    incomeExpenditureCode: ({ details = [] }, wanted) =>
      details.some(({ incomeExpenditureCode }) => [wanted].flat().some(code => incomeExpenditureCode.startsWith(String(code)))),
    brandIds: equalTo('brandId'),
    carIds: equalTo('carId'),
    salerIds: equalTo('salerBy'),
    paymentTypes: (bill, wanted) => Object.values(amountsOf(bill)).some((amount, way) => amount && among(wanted, way)),
  }),
  list: {
    sorts: { handledName: ({ handledName }) => handledName },
    totals: found => ({ reimburseAmount: sumUnder(found, ({ reimburseAmount }) => reimburseAmount) }),
  },
})
