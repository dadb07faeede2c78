import type { PaymentLine } from '@/api/bill'
import type { FeePayments, OffsetDetail } from '@/api/moneyModel'
import type { PaymentRow } from '@/bills/kinds/money/paymentRows'
import type { SettlementSpec } from '@/bills/settlement/types'
import { pick } from 'es-toolkit'
import { countData } from '@/bills/kinds/money/sums'
import { figure } from '@/bills/lines/calculation'
import { rowsIn } from '@/bills/settlement/rules/form'
import { CATS } from '@/common/config/bills'

/** Only the first is ever sent: the others tell the rows of the form apart. */
const FUND = 0
const OFFSET = 1
const HANG = 2

const UNIT = ['otherCompanyId', 'otherCompanyName'] as const

/** The payments of a fee bill as the settlement form takes them. */
export function paymentLines({ fundAccounts, offsetOtherReceivables, offsetOtherReceivableDetails, otherCompanys }: FeePayments = {}): PaymentLine[] {
  // The server names the dealing unit in `offsetOtherReceivables`, and its bills either there or in the details.
  const [unit] = offsetOtherReceivables ?? []
  const bills: OffsetDetail[] = unit && offsetOtherReceivableDetails?.length ? offsetOtherReceivableDetails : offsetOtherReceivables ?? []
  return [
    ...(fundAccounts ?? []).map(line => ({ ...line, paymentType: FUND })),
    ...bills.map(({ recepayableId, billNo, offsetAmount = 0 }) =>
      ({ ...pick(unit, UNIT), recepayableId, billNo, paymentType: OFFSET, paymentAmount: offsetAmount })),
    ...(otherCompanys ?? []).map(line => ({ ...line, paymentType: HANG, paymentAmount: line.paymentAmount ?? 0 })),
  ]
}

/** The rows of a settlement form as the payments of a fee bill. A way of paying that isn't used stays undefined. */
export function paymentsOf(rows: PaymentLine[]): FeePayments {
  const ofType = (code: number) => rows.filter(({ paymentType }) => paymentType === code).map(row => ({ ...row, paymentAmount: figure(row.paymentAmount) }))
  const unlessEmpty = <Entry>(entries: Entry[]) => entries.length ? entries : undefined
  const funds = ofType(FUND).filter(({ fundAccountId, paymentAmount }) => fundAccountId && paymentAmount)
  const offsets = ofType(OFFSET).map(row => ({ ...row, offsetAmount: row.paymentAmount }))
  return {
    fundAccounts: unlessEmpty(funds.map(row => pick(row, ['paymentType', 'fundAccountId', 'fundAccountName', 'paymentAmount']))),
    offsetOtherReceivables: unlessEmpty(offsets.map(row => pick(row, [...UNIT, 'offsetAmount', 'paymentAmount', 'recepayableId']))),
    offsetOtherReceivableDetails: unlessEmpty(offsets.map(row => pick(row, ['recepayableId', 'billNo', 'offsetAmount']))),
    otherCompanys: unlessEmpty(ofType(HANG).map(row => ({ ...pick(row, UNIT), paymentAmount: row.paymentAmount || undefined }))),
  }
}

export const feeSettlement: SettlementSpec<FeePayments> = {
  word: '费用金额',
  bound: 'none',
  boundBlocks: false,
  totalLabel: '合计金额',
  tiles: [],
  sections: [
    { is: 'fund', missing: '请选择资金账户', unique: false },
    {
      is: 'offset',
      offset: {
        code: OFFSET,
        title: '抵其他应收',
        kind: 1,
        party: 3,
        cat: CATS.FEE_EXPENSE.id,
        idField: 'recepayableId',
        unit: { storageKey: 'deductionOther', placeholder: '请选择往来单位' },
      },
    },
    { is: 'hang', code: HANG, storageKey: 'hangDeductionOther' },
  ],
  popup: {},
  offsetCompare: 'signed',
  out: form => paymentsOf(rowsIn(form)),
}

/** A fee bill has no party. Where the form needs a dealing unit, the user chooses it there. */
export const NO_PARTY = { id: '', name: '' }

/** How a fee bill is paid, as its detail page shows it. */
export function handleSettlementData({ fundAccounts, offsetOtherReceivables, offsetOtherReceivableDetails, otherCompanys }: FeePayments = {}): PaymentRow[] {
  const bills = (offsetOtherReceivableDetails ?? []).map(({ billNo, offsetAmount }) => ({ billNo, amount: offsetAmount }))
  const offset = { tag: '抵', name: '抵其他应收', note: offsetOtherReceivables?.[0]?.otherCompanyName, amount: countData(bills, 'amount'), bills }
  return [
    ...(fundAccounts ?? []).map(({ fundAccountName, paymentAmount }) => ({ tag: '资', name: fundAccountName, amount: paymentAmount })),
    ...bills.length ? [offset] : [],
    ...(otherCompanys ?? []).map(({ otherCompanyName, paymentAmount }) => ({ tag: '账', name: '挂其他应付', note: otherCompanyName, amount: paymentAmount })),
  ]
}
