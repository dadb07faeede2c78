import type { Filter } from '../../kit/records'
import type { MoneyBook, Source } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Customer } from '@/api/customer'
import { getBillCatById } from '../../../src/common/config/bills'
import { knownBill } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { isWithin } from '../../kit/dates'
import { among, containedIn, equalTo, Records } from '../../kit/records'
import { openItems } from '../../ledger/balances'
import { ledgerOf } from '../../ledger/ledger'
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
  /** What is open. A report has either this or `receiptAmount`, what was paid. */
  balance?: number
  receiptAmount?: number
}

function rowOf(customer: Customer, { billId, billNo, billCatId, time, summary = '', handledBy, departmentId }: Source): ReportRow {
  return {
    id: billId,
    billNo,
    billTime: time,
    billCatId,
    billCatName: getBillCatById(billCatId)?.name ?? '',
    summary,
    customerId: customer.id,
    customerName: customer.name,
    handledBy: handledBy ?? customer.salesmanId,
    departmentId: departmentId ?? customer.salesmanDeptId,
  }
}

const newestFirst = (a: ReportRow, b: ReportRow) => b.billTime.localeCompare(a.billTime)

function openIn(book: MoneyBook) {
  return (tenant: Tenant): ReportRow[] => customersOf(tenant).rows.flatMap(customer =>
    openItems(tenant, book, customer.id).map(item => ({ ...rowOf(customer, { ...item, time: item.businessTime }), balance: item.balance }))).sort(newestFirst)
}

function receipts(tenant: Tenant): ReportRow[] {
  return ledgerOf(tenant).entries('fund').flatMap(({ source, item, amount, holds }, index) => {
    const customerId = knownBill(tenant, item ?? source.billId)?.customerId
    const customer = customersOf(tenant).rows.find(({ id }) => id === customerId)
    return customer && !holds ? { ...rowOf(customer, source), id: `${source.billId}/${index}`, receiptAmount: amount } : []
  }).sort(newestFirst)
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
  'report.current.view.receivable': currentView(openIn('receivable')),
  'report.current.view.market.expenses': currentView(openIn('marketExpense')),
  'report.current.view.finance.fund.account': currentView(receipts),
}
