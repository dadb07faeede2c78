import type { Num, PaymentLine } from './billModel'
import type { Page } from '@/common/utils/request'

/** Who did what with a bill, and when. */
export type AuditTrail = { [field in `${'create' | 'update' | 'valid' | 'red' | 'cancel' | 'commit' | 'examine'}${'Name' | 'Time'}`]?: string }

/** What receipts, advance receipts and fee bills have in common. They have no goods. */
export interface MoneyBill extends AuditTrail {
  id: string
  billId?: string
  /** Left empty, the server gives it with the save. */
  billNo?: string
  billCatId?: number
  billState?: number
  billStateName?: string
  /** Left empty, it is the moment when the bill takes effect. */
  businessTime?: string
  dataSourceType?: Num
  dataSourceTypeName?: string
  summary?: string
  remarks?: string
  /** Ids of files, joined by commas. */
  attachments?: string
  handledBy?: string
  handledName?: string
  departmentId?: string
  departmentName?: string
  customerId?: string
  customerName?: string
  tblActions?: Record<string, number[]>
}

/** An open bill of a party, and how much of it is received now. */
export interface OpenBill {
  /** Id of the entry in the accounts: one bill may have two. */
  recepayableId?: string
  recepayableType?: unknown
  billId: string
  billCatId: number
  billCatName?: string
  billNo?: string
  businessTime?: string
  comegoId?: string
  comegoName?: string
  lockAmount?: number
  /** What can still be received; below zero for a return. */
  writeoffAbleAmount: number
  writeoffAmount?: number
  remarks?: string
}

export interface WriteoffRow extends OpenBill {
  /** 1 customer, 2 supplier, 3 other company. */
  comegoType?: number
  balance?: number
  /** `writeoffAmount` once more, as the save wants it. */
  recepayableAmount?: number
  /** As they are shown: market expenses are negative where a customer pays. */
  balanceCopy?: number
  lockAmountCopy?: number
  writeoffAbleAmountCopy?: number
  writeoffAmountCopy?: number
}

/** A bill that pays a part of another, as the server names it. */
export interface OffsetDetail {
  recepayableId?: string
  billNo?: string
  offsetAmount?: Num
}

export interface ReceiptPayments {
  fundAccounts?: PaymentLine[]
  handlerCollections?: PaymentLine[]
  /** From what the party has paid in advance. */
  receiptsBalance?: Num
  /** From what we have paid him in advance. It lowers what the receipt collects. */
  prepaidBalance?: Num
  /** Becomes a deposit, for `accountingPeriodDays`. */
  earnestMoney?: Num
  accountingPeriodDays?: number
  offsetPayables?: PaymentLine[]
  offsetOtherPayables?: PaymentLine[]
  offsetPayablesDetails?: OffsetDetail[]
  offsetOtherPayablesDetails?: OffsetDetail[]
}

export interface Receipt extends MoneyBill {
  dataSourceId?: string
  /** A value of the dictionary "fin_receipt_payment_type". */
  receiptType?: Num
  receiptTypeName?: string
  comegoType?: number
  comegoTypeName?: string
  /** If the paying customer is also a supplier or another company, these are his records as such. */
  supplierId?: string
  supplierName?: string
  otherCompanyId?: string
  otherCompanyName?: string
  isSupplier?: boolean
  isOtherCompany?: boolean
  /** A customer's other receivables can be written off too. */
  isChooseOther?: boolean
  /** Begun on a visit or in a report: handler and department are fixed, and it can only be saved. */
  isVisitAdd?: boolean
  goVisit?: number

  writeoffs?: WriteoffRow[]
  /** What is written off; for invested capital, the capital. */
  receivableAmount?: Num
  writeoffReceivableAmount?: number
  writeoffOtherReceivableAmount?: number
  writeoffExpensesAmount?: number

  payments?: ReceiptPayments
  /** The pages count `eraseOddAmount` into it, the server doesn't. */
  receiptAmount?: number
  eraseOddAmount?: number

  differenceAmount?: Num
  incomeExpenditureCode?: string
  incomeExpenditureName?: string
}

type ReceiptWay = 'FundAccount' | 'HandledBy' | 'AdvanceReceipts' | 'OffsetPayable' | 'AdvancePayment' | 'OffsetOtherPayable' | 'Earnest'

/** In a list, with what was paid in each way. */
export type ReceiptRow = Receipt & { receiptForName?: string } & { [way in `payment${ReceiptWay}Amount`]?: number }

export interface AdvanceReceipt extends MoneyBill {
  /** It is meant for one sale order. */
  isSaleBooking?: boolean
  isSaleBookingName?: string
  saleBookingId?: string
  saleBookingNo?: string
  /** What the customer is credited with: what he pays, and the discount. */
  advanceReceiptsAmount?: Num
  preferentialAmount?: Num
  collectedAmount?: number
  payments?: PaymentLine[]
  /** All that the customer has paid in advance; only shown. */
  advanceReceiptsBalance?: Num
  /** What is still open on the order. */
  preferentialAvailableAmount?: number
  receivableAvailableAmount?: number
}

export interface FeeDetail {
  id?: string
  incomeExpenditureCode: string
  incomeExpenditureName: string
  incomeExpenditureFullName?: string
  reimburseAmount: number
  remarks?: string
}

type UnitPayment = Pick<PaymentLine, 'otherCompanyId' | 'otherCompanyName'> & { paymentAmount?: Num }

export interface FeePayments {
  fundAccounts?: PaymentLine[]
  offsetOtherReceivables?: (UnitPayment & Omit<OffsetDetail, 'billNo'>)[]
  /** The server sends them, and a parked bill has them, but a save leaves them out. */
  offsetOtherReceivableDetails?: OffsetDetail[]
  /** The company that is owed the rest: what neither an account nor an offset has paid. */
  otherCompanys?: UnitPayment[]
}

export interface FeeBill extends MoneyBill {
  brandId?: string
  brandName?: string
  salerBy?: string
  salerName?: string
  carId?: string
  licensePlate?: string
  reimburseAmount?: number
  details?: FeeDetail[]
  /** In a list: the names of the expenses in its lines. */
  incomeExpenditureName?: string
  payments?: FeePayments
  paymentFundAccountAmount?: number
  paymentOffsetOtherReceivableAmount?: number
  paymentOtherCompanyAmount?: number
}

/** The app leaves out what isn't chosen. Each list adds choices of its own, as lists of ids or codes. */
export interface MoneyFilter {
  keywords?: string
  dateType?: string
  dateRangeKind?: string
  beginTime?: string
  endTime?: string
  state?: number[]
  [choice: string]: unknown
}

export interface MoneyPage<Row> extends Page<Row> {
  aggregate?: { receiptAmount?: number, advanceReceiptsAmount?: number, reimburseAmount?: number }
}
