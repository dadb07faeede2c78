import type { Num, PaymentLine } from '@/api/bill'
import type { OffsetDetail, Receipt, ReceiptPayments } from '@/api/moneyModel'
import type { PaymentRow } from '@/bills/kinds/money/paymentRows'
import { isEqual, pickBy } from 'es-toolkit'
import { countData } from '@/bills/kinds/money/sums'
import { figure } from '@/bills/lines/calculation'
import { isGiven } from '@/bills/settlement/rules/amounts'

export const PAYMENT_TYPE = {
  FUND_ACCOUNTS: 0,
  HANDLER_COLLECTIONS: 1,
  RECEIPTS_BALANCE: 2,
  OFFSET_PAYABLES: 3,
  PREPAID_BALANCE: 4,
  OFFSET_OTHER_PAYABLES: 5,
  EARNEST_MONEY: 6,
}

const { FUND_ACCOUNTS, HANDLER_COLLECTIONS, RECEIPTS_BALANCE, OFFSET_PAYABLES, PREPAID_BALANCE, OFFSET_OTHER_PAYABLES, EARNEST_MONEY } = PAYMENT_TYPE

/** Adds the numbers of the bills to the lines of an offset. The server gives them in a list of their own, in the same order. */
function named(lines: PaymentLine[] = [], details: OffsetDetail[] = []): PaymentLine[] {
  return lines.map((line, index) => ({ ...line, billNo: line.billNo || details[index]?.billNo }))
}

/** The payments of a receipt as the settlement form takes them. */
export function paymentLines(payments: ReceiptPayments = {}): PaymentLine[] {
  const { accountingPeriodDays } = payments
  const typed = (paymentType: number, lines: PaymentLine[] = []) => lines.map(line => ({ ...line, paymentType }))
  const single = (paymentType: number, paymentAmount: Num = '') => figure(paymentAmount) ? [{ paymentType, paymentAmount }] : []
  return [
    ...typed(FUND_ACCOUNTS, payments.fundAccounts),
    ...typed(HANDLER_COLLECTIONS, payments.handlerCollections),
    ...single(RECEIPTS_BALANCE, payments.receiptsBalance),
    ...single(EARNEST_MONEY, payments.earnestMoney).map(line => ({ ...line, accountingPeriodDays })),
    ...typed(OFFSET_PAYABLES, named(payments.offsetPayables, payments.offsetPayablesDetails)),
    ...single(PREPAID_BALANCE, payments.prepaidBalance),
    ...typed(OFFSET_OTHER_PAYABLES, named(payments.offsetOtherPayables, payments.offsetOtherPayablesDetails)),
  ]
}

/** The payments that the rows of a settlement form make. An offset that is the same as in `before` keeps the list of its bills. */
export function paymentsOf(rows: PaymentLine[], before: ReceiptPayments = {}): ReceiptPayments {
  const entered = rows
    .filter(({ paymentAmount, fundAccountId, handledBy }) => isGiven(paymentAmount) || fundAccountId || handledBy)
    .map(row => isGiven(row.paymentAmount) ? { ...row, paymentAmount: figure(row.paymentAmount) } : row)
  const ofType = (code: number, lines = entered) => lines.filter(({ paymentType }) => paymentType === code)
  const amountOf = (code: number) => countData(ofType(code), 'paymentAmount')

  const used = (lines: PaymentLine[]) => lines.map(({ recepayableId, paymentAmount }) => [recepayableId, figure(paymentAmount)])
  const isKept = (code: number) => isEqual(used(ofType(code)), used(ofType(code, paymentLines(before))))

  const payments = {
    fundAccounts: ofType(FUND_ACCOUNTS),
    handlerCollections: ofType(HANDLER_COLLECTIONS),
    receiptsBalance: amountOf(RECEIPTS_BALANCE),
    prepaidBalance: amountOf(PREPAID_BALANCE),
    earnestMoney: amountOf(EARNEST_MONEY),
    offsetPayables: ofType(OFFSET_PAYABLES),
    offsetOtherPayables: ofType(OFFSET_OTHER_PAYABLES),
    offsetPayablesDetails: isKept(OFFSET_PAYABLES) && before.offsetPayablesDetails,
    offsetOtherPayablesDetails: isKept(OFFSET_OTHER_PAYABLES) && before.offsetOtherPayablesDetails,
  }
  return {
    ...pickBy(payments, value => Array.isArray(value) ? value.length > 0 : Boolean(value)) as ReceiptPayments,
    ...payments.earnestMoney ? { accountingPeriodDays: ofType(EARNEST_MONEY)[0].accountingPeriodDays } : {},
  }
}

function offsetRow(name: string, lines: Pick<PaymentLine, 'billNo' | 'paymentAmount' | 'otherCompanyName'>[]): PaymentRow[] {
  const bills = lines.map(({ billNo, paymentAmount }) => ({ billNo, amount: paymentAmount }))
  return lines.length ? [{ tag: '抵', name, note: lines[0].otherCompanyName, amount: countData(bills, 'amount'), bills }] : []
}

/** How a receipt is paid, as its pages show it. */
export function handleSettlementData({ payments = {}, eraseOddAmount }: Pick<Receipt, 'payments' | 'eraseOddAmount'>): PaymentRow[] {
  const { fundAccounts = [], handlerCollections = [], offsetPayables = [], offsetPayablesDetails, accountingPeriodDays } = payments
  const single = (tag: string, name: string, amount?: Num, note?: string) => figure(amount) ? [{ tag, name, amount, note }] : []
  const payables = offsetPayablesDetails?.map(({ billNo, offsetAmount = 0 }) => ({ billNo, paymentAmount: offsetAmount })) ?? offsetPayables
  return [
    ...fundAccounts.map(({ fundAccountName, paymentAmount }) => ({ tag: '资', name: fundAccountName, amount: paymentAmount })),
    ...single('抹', '抹零金额', eraseOddAmount),
    ...handlerCollections.map(({ handledName = '', paymentAmount }) => ({ tag: '代', name: `${handledName}代收`, amount: paymentAmount })),
    ...single('预', '使用预收款', payments.receiptsBalance),
    ...single('转', '转保证金', payments.earnestMoney, `(账期: ${accountingPeriodDays}天)`),
    ...offsetRow('抵其他应付', named(payments.offsetOtherPayables, payments.offsetOtherPayablesDetails)),
    ...offsetRow('应付账款', payables),
    ...single('预', '使用预付款', payments.prepaidBalance),
  ]
}
