import type { Amendment, Check } from '../../bills/billType'
import type { Book, Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Kept } from './moneyBill'
import type { ReceiptPayments, ReceiptRow, WriteoffRow } from '@/api/moneyModel'
import { omit } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { paidBy } from '../../bills/payments'
import { SAVED } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { among, containedIn, equalTo } from '../../kit/records'
import { COMMON } from '../../ledger/balances'
import { ledgerOf, totalOf } from '../../ledger/ledger'
import { onItem } from '../../ledger/result'
import { customersOf } from '../../master/customers'
import { otherCompaniesOf } from '../../master/suppliers'
import { dictText } from '../../system/dictionaries'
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
  takesBillBack,
  unnumbered,
  usedByOthers,
  usedUp,
  withHeader,
} from './moneyBill'
import { openBills, PARTY, placeOf, RECEIPT_TYPE, signOf } from './openBills'

export type StoredReceipt = Kept<ReceiptRow> & {
  /** The batch that has made it. */
  batchId?: string
}

const isOfType = ({ receiptType }: Partial<StoredReceipt>, ...types: number[]) => among(types, receiptType)
const writesOff = (receipt: Partial<StoredReceipt>) => isOfType(receipt, RECEIPT_TYPE.debt, RECEIPT_TYPE.rebate, RECEIPT_TYPE.otherReceivable)

function payerOf(receipt: Partial<StoredReceipt>) {
  const { customerId, customerName, supplierId, supplierName, otherCompanyId, otherCompanyName } = receipt
  if (isOfType(receipt, RECEIPT_TYPE.debt))
    return { type: PARTY.customer, id: customerId, name: customerName }
  return isOfType(receipt, RECEIPT_TYPE.rebate)
    ? { type: PARTY.supplier, id: supplierId, name: supplierName }
    : { type: PARTY.otherCompany, id: otherCompanyId, name: otherCompanyName }
}

function openTo(tenant: Tenant, receipt: Partial<StoredReceipt>) {
  const rows = openBills(tenant, { receiptType: receipt.receiptType, partyId: payerOf(receipt).id, isChooseOther: true, billId: receipt.id })
  return new Map(rows.map(row => [row.recepayableId, row]))
}

/** Fills in the bills that a receipt writes off. Of what the app sends, only the id, the amount and the remarks count. */
export function withKnownBills(tenant: Tenant, sent: Partial<StoredReceipt>): Partial<StoredReceipt> {
  const open = openTo(tenant, sent)
  const writeoffs = (writesOff(sent) ? sent.writeoffs ?? [] : []).map(({ recepayableId, billId, billNo, writeoffAmount, remarks }) => {
    const row = open.get(recepayableId || billId)
    if (!row)
      throw new Refusal(`【${billNo}】已结清，或不是该往来单位的单据`)
    return { ...row, writeoffAmount: rounded(writeoffAmount), recepayableAmount: rounded(writeoffAmount), remarks }
  })
  return { ...sent, writeoffs }
}

/** In the order of the dictionary "fin_receipt_payment_payment_type": the filter `receiptPaymentTypes` finds an amount by its place. */
function amountsOf(payments: ReceiptPayments = {}) {
  return {
    paymentFundAccountAmount: paidBy(payments.fundAccounts),
    paymentHandledByAmount: paidBy(payments.handlerCollections),
    paymentAdvanceReceiptsAmount: rounded(payments.receiptsBalance),
    paymentOffsetPayableAmount: paidBy(payments.offsetPayables),
    // A prepayment that is given back is paid on top of the bills, so it is taken off the other payments.
    paymentAdvancePaymentAmount: opposite(payments.prepaidBalance),
    paymentOffsetOtherPayableAmount: paidBy(payments.offsetOtherPayables),
    paymentEarnestAmount: rounded(payments.earnestMoney),
  }
}

/** Names the parties. A customer may also be a supplier or one of the other companies: then the receipt names these too. */
function withParties(tenant: Tenant, sent: StoredReceipt): StoredReceipt {
  const customer = isOfType(sent, RECEIPT_TYPE.debt) ? customersOf(tenant).rows.find(({ id }) => id === sent.customerId) : undefined
  const { supplierId, otherCompanyId } = customer ?? sent
  const otherCompanyName = otherCompaniesOf(tenant).rows.find(({ id }) => id === otherCompanyId)?.name
  const { isSupplier, isOtherCompany } = customer ?? {}
  const receipt = withHeader(tenant, { ...sent, supplierId, otherCompanyId, otherCompanyName, isSupplier, isOtherCompany })
  const { type, name } = payerOf(receipt)
  return { ...receipt, comegoType: type, comegoTypeName: dictText('comego_type', type), receiptForName: name }
}

function complete(sent: StoredReceipt, tenant: Tenant): StoredReceipt {
  const { writeoffs = [], payments = {}, receiptType } = sent
  const writtenOff = (...books: Book[]) => rounded(sumOf(writeoffs.filter(row => books.includes(placeOf(row).book)), row => row.writeoffAmount))
  const amounts = amountsOf(payments)
  const receiptAmount = rounded(sumOf(Object.values(amounts), amount => amount))
  const ownDue = isOfType(sent, RECEIPT_TYPE.capital) ? rounded(sent.receivableAmount) : receiptAmount
  return {
    ...withParties(tenant, sent),
    ...amounts,
    receiptTypeName: dictText('fin_receipt_payment_type', receiptType),
    receiptAmount,
    receivableAmount: writesOff(sent) ? rounded(sumOf(writeoffs, row => signOf(row) * (row.writeoffAmount ?? 0))) : ownDue,
    writeoffReceivableAmount: writtenOff('receivable', 'rebate'),
    writeoffOtherReceivableAmount: writtenOff('otherReceivable'),
    writeoffExpensesAmount: writtenOff('marketExpense'),
    payments: {
      ...payments,
      offsetPayablesDetails: offsetDetails(tenant, payments.offsetPayables),
      offsetOtherPayablesDetails: offsetDetails(tenant, payments.offsetOtherPayables),
    },
  }
}

function paymentPostings({ id, payments = {}, eraseOddAmount, customerId = '', supplierId = '', otherCompanyId = '' }: StoredReceipt, tenant: Tenant): Posting[] {
  const { handlerCollections = [], offsetPayables = [], offsetOtherPayables = [] } = payments
  return [
    ...intoAccounts(payments.fundAccounts),
    ...handlerCollections.map(({ handledBy = '', paymentAmount }): Posting => ({ book: 'collected', of: handledBy, amount: rounded(paymentAmount) })),
    usedUp({ book: 'advance', of: customerId, item: COMMON }, payments.receiptsBalance),
    usedUp({ book: 'prepaid', of: supplierId, item: COMMON }, payments.prepaidBalance),
    ...offsetPayables.map(({ recepayableId: item = '', paymentAmount }) => usedUp({ book: 'payable', of: supplierId, item }, paymentAmount)),
    ...offsetOtherPayables.map(({ recepayableId: item = '', otherCompanyId: of = otherCompanyId, paymentAmount }) =>
      usedUp({ book: 'otherPayable', of, item }, paymentAmount)),
    { book: 'otherReceivable', of: otherCompanyId, item: id, amount: rounded(payments.earnestMoney) },
    onItem(tenant, '抹零', opposite(eraseOddAmount)),
  ]
}

/** What the money is for. A deposit, a loan and other money that only passes through have to be paid back. */
function purposePostings(receipt: StoredReceipt): Posting[] {
  const { id, writeoffs = [], receivableAmount = 0, differenceAmount, incomeExpenditureCode, otherCompanyId = '' } = receipt
  if (writesOff(receipt))
    return writeoffs.map(row => usedUp(placeOf(row), row.writeoffAmount))
  if (!isOfType(receipt, RECEIPT_TYPE.capital))
    return [{ book: 'otherPayable', of: otherCompanyId, item: id, amount: receivableAmount }]
  return [
    { book: 'result', of: 'capital', amount: receivableAmount },
    { book: 'result', of: String(incomeExpenditureCode || 'capital'), amount: rounded(differenceAmount) },
  ]
}

const postings = (receipt: StoredReceipt, tenant: Tenant) => [...purposePostings(receipt), ...paymentPostings(receipt, tenant)]

const checkReceipt: Check<StoredReceipt> = (receipt) => {
  const { receiptTypeName, receiptForName, comegoTypeName, writeoffs, receiptAmount = 0, eraseOddAmount, receivableAmount = 0, differenceAmount } = receipt
  const isCapital = isOfType(receipt, RECEIPT_TYPE.capital)
  if (!receiptTypeName)
    throw new Refusal('请选择收款类型')
  if (!isCapital && !receiptForName)
    throw new Refusal(`请选择${comegoTypeName}`)
  if (writesOff(receipt) ? !writeoffs?.length : !receiptAmount)
    throw new Refusal(writesOff(receipt) ? '请选择核销单据' : '收款金额不能为0')
  const due = rounded(receivableAmount + (isCapital ? rounded(differenceAmount) : 0))
  requireSum(rounded(receiptAmount + rounded(eraseOddAmount)), due, isCapital ? '实收资本加差额' : '应收金额')
}

function reversed({ payments = {}, writeoffs, eraseOddAmount, receivableAmount, differenceAmount }: StoredReceipt): Partial<StoredReceipt> {
  return {
    ...NO_TRAIL,
    writeoffs: writeoffs?.map(row => ({ ...row, writeoffAmount: opposite(row.writeoffAmount), recepayableAmount: opposite(row.writeoffAmount) })),
    eraseOddAmount: opposite(eraseOddAmount),
    receivableAmount: opposite(receivableAmount),
    differenceAmount: opposite(differenceAmount),
    payments: {
      accountingPeriodDays: payments.accountingPeriodDays,
      fundAccounts: reversedLines(payments.fundAccounts),
      handlerCollections: reversedLines(payments.handlerCollections),
      offsetPayables: reversedLines(payments.offsetPayables),
      offsetOtherPayables: reversedLines(payments.offsetOtherPayables),
      receiptsBalance: opposite(payments.receiptsBalance),
      prepaidBalance: opposite(payments.prepaidBalance),
      earnestMoney: opposite(payments.earnestMoney),
    },
  }
}

export const receipt = billType<StoredReceipt>({
  cat: CATS.RECEIPT,
  prefix: 'SK',
  calls: ['list', 'write', 'balance'],
  states: MONEY_STATES,
  actions: omit(moneyActions('bill:receipt', 'bill:receipt:active'), ['copy']),
  start: unnumbered,
  complete,
  checks: [checkReceipt, checkPostings(postings)],
  objection: usedByOthers,
  postings,
  reverse: reversed,
  listed: dated,

  // A receipt that can be corrected shows what is open on its bills today. Their order is turned round: the app must not rely on it.
  detail(bill, { var: { tenant } }) {
    const open = bill.billState === SAVED ? openTo(tenant, bill) : undefined
    return { ...bill, writeoffs: bill.writeoffs?.map((row): WriteoffRow => ({ ...row, ...open?.get(row.recepayableId!) })).reverse() }
  },

  filters: () => ({
    keywords: containedIn('billNo', 'receiptForName', 'summary', 'remarks'),
    ...amountFilters<StoredReceipt>('amount', ({ receiptAmount }) => receiptAmount),
    otherCompanyIds: equalTo('otherCompanyId'),
    receiptTypes: equalTo('receiptType'),
    comegoTypes: equalTo('comegoType'),
    receiptPaymentTypes: ({ payments }, wanted) => Object.values(amountsOf(payments)).some((amount, way) => amount && among(wanted, way)),
    isEraseOdd: ({ eraseOddAmount }, wanted) => among(wanted, Number(eraseOddAmount) ? 1 : 0),
  }),
  list: {
    sorts: { receiptForName: ({ receiptForName }) => receiptForName },
    totals: found => ({ receiptAmount: sumUnder(found, ({ receiptAmount }) => receiptAmount) }),
  },
})

/** A bill keeps its effect as long as a receipt writes it off, or is about to. */
export const writtenOff: Amendment = {
  cats: [CATS.SALE.id, CATS.SALE_RETURN.id],
  objection({ id, billNo, customerId = '' }, code, tenant) {
    const received = ledgerOf(tenant).entries({ book: 'receivable', of: customerId, item: id }).filter(({ source }) => source.billCatId === CATS.RECEIPT.id)
    return takesBillBack(code) && totalOf(received) ? `【${billNo}】已被收款单【${received.at(-1)!.source.billNo}】核销，请先处理该收款单` : undefined
  },
}
