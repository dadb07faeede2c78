import type { StoredBill } from '../../bills/store'
import type { Filter } from '../../kit/records'
import type { Tenant } from '../../system/tenants'
import { CATS } from '../../../src/common/config/bills'
import { effectiveBills, owedFor, SALE_SIDE } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { among, containedIn, equalTo, Records } from '../../kit/records'
import { openItems } from '../../ledger/balances'
import { MARKET_EXPENSES } from '../../ledger/openItems'
import { customersOf } from '../../master/customers'
import { filedUnder } from '../../master/kinds'
import { report } from '../../system/reports'

interface ReportRow {
  id: string
  billNo: string
  billTime: string
  billCatId: number
  billCatName: string
  summary: string
  customerId: string
  customerName: string
  handledBy?: string
  departmentId?: string
  /** One of them, by the report. */
  balance?: number
  receiptAmount?: number
}

function catName(id: number): string {
  return Object.values(CATS).find(cat => cat.id === id)?.name ?? ''
}

function rowOf({ id, billNo = '', businessTime = '', billCatId, customerId = '', customerName = '', handledBy, departmentId, remarks = '' }: StoredBill): ReportRow {
  return { id, billNo, billTime: businessTime, billCatId, billCatName: catName(billCatId), summary: remarks, customerId, customerName, handledBy, departmentId }
}

function receivables(tenant: Tenant): ReportRow[] {
  return effectiveBills(tenant, ...SALE_SIDE)
    .filter(({ openAmount }) => openAmount)
    .map(bill => ({ ...rowOf(bill), balance: owedFor(bill) }))
}

function marketExpenses(tenant: Tenant): ReportRow[] {
  return customersOf(tenant).rows.flatMap(({ id: customerId, name: customerName, salesmanId, salesmanDeptId }) =>
    openItems(tenant, customerId, MARKET_EXPENSES).map(({ recepayableId, billNo, businessTime, billCatId, summary = '', offsetAbleAmount }) => ({
      id: recepayableId,
      billNo,
      billTime: businessTime,
      billCatId,
      billCatName: catName(billCatId),
      summary,
      customerId,
      customerName,
      handledBy: salesmanId,
      departmentId: salesmanDeptId,
      balance: offsetAbleAmount,
    })))
}

function receipts(tenant: Tenant): ReportRow[] {
  return effectiveBills(tenant, ...SALE_SIDE).flatMap(bill => (bill.billPayment ?? [])
    .filter(({ fundAccountId }) => fundAccountId)
    .map(payment => ({ ...rowOf(bill), id: payment.id!, receiptAmount: Number(payment.paymentAmount) })))
}

/** The ids of customers come joined by commas. */
const ofCustomers: Filter<ReportRow> = ({ customerId }, wanted) => among(String(wanted).split(','), customerId)

const amountOf = ({ balance = 0, receiptAmount = balance }: ReportRow) => receiptAmount

function currentView(rowsOf: (tenant: Tenant) => ReportRow[]) {
  return report<ReportRow>({
    rows: ({ tenant }, condition) => new Records(rowsOf(tenant), { filters: {
      keywords: containedIn('billNo', 'billCatName', 'summary', 'customerName'),
      dateRangeKind: ({ billTime }, _, data) => isWithin(billTime, data),
      customerId: ofCustomers,
      billCatIds: equalTo('billCatId'),
      handledIds: equalTo('handledBy'),
      deptIdList: filedUnder(tenant, 'department', 'departmentId'),
      amountBegin: (row, least) => amountOf(row) >= Number(least),
      amountEnd: (row, most) => amountOf(row) <= Number(most),
    } }).filter(condition),
    sorts: { billTime: ({ billTime }) => billTime, billNo: ({ billNo }) => billNo },
    totals: rows => ({
      balance: rounded(sumOf(rows, ({ balance }) => balance)),
      receiptAmount: rounded(sumOf(rows, ({ receiptAmount }) => receiptAmount)),
    }),
  })
}

/** What is open with customers, and what they have paid. */
export const currentViews = {
  'report.current.view.receivable': currentView(receivables),
  'report.current.view.market.expenses': currentView(marketExpenses),
  'report.current.view.finance.fund.account': currentView(receipts),
}
