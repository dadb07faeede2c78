import type { DateQuery } from '../../kit/dates'
import type { Book, Entry } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import { mapValues, uniq, uniqBy } from 'es-toolkit'
import { knownBill } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { ledgerOf } from '../../ledger/ledger'
import { itemCode } from '../../ledger/result'
import { CASH, fundAccountsOf } from '../../master/funds'
import { employeesOf } from '../../master/staff'
import { report } from '../../system/reports'
import { entriesIn, money, NOBODY, upToEndOf, worthOf } from './figures'
import { salesOf } from './sales'

export function accountKind(tenant: Tenant, { of }: Entry): 'cash' | 'bank' | 'online' {
  const account = fundAccountsOf(tenant).rows.find(({ id }) => id === of)
  if (account?.acctType === CASH)
    return 'cash'
  return account?.acctAttr ? 'online' : 'bank'
}

export const employeeName = (tenant: Tenant, wanted?: string) => (employeesOf(tenant).rows.find(({ id }) => id === wanted) ?? NOBODY).name

/** What customers owe at the end of a range. A debt stays with the salesman of its bill, whoever collects on it. */
export function debtsAt(tenant: Tenant, range: DateQuery) {
  return entriesIn(tenant, 'receivable', upToEndOf(range)).map(({ of, item = '', amount }) =>
    ({ customerId: of, employeeId: ledgerOf(tenant).madeBy(item)[0]?.source.handledBy || NOBODY.id, amount }))
}

/** The bills of a range that have made or settled a customer's debt, with all that they have booked. */
function settlingBills(tenant: Tenant, range: DateQuery) {
  return uniqBy(entriesIn(tenant, 'receivable', range), ({ source }) => source.billId).map(({ source: { billId, handledBy } }) => {
    const bill = knownBill(tenant, billId)
    return {
      employeeId: handledBy || NOBODY.id,
      // Opening balances come from no bill, and settle nothing.
      entries: bill ? ledgerOf(tenant).madeBy(billId).filter(({ holds }) => !holds) : [],
    }
  })
}

function settledBy(tenant: Tenant, bills: ReturnType<typeof settlingBills>) {
  const inBooks = (...books: Book[]) => bills.flatMap(({ entries }) => entries).filter(({ book }) => books.includes(book))
  const paidInto = (kind: string) => worthOf(inBooks('fund').filter(entry => accountKind(tenant, entry) === kind))
  const usedUp = (...books: Book[]) => -worthOf(inBooks(...books)) || 0
  const received = { fundAccountAmount: worthOf(inBooks('fund')), employeeAmount: worthOf(inBooks('collected')) }
  const oddItem = itemCode(tenant, '抹零')
  const otherwise = {
    eraseOddAmount: -worthOf(inBooks('result').filter(({ of }) => of === oddItem)) || 0,
    advanceReceiptsAmount: usedUp('advance'),
    offsetExpensesAmount: usedUp('marketExpense'),
    offsetOtherAmount: usedUp('payable', 'otherPayable'),
  }
  const [fundAccountTotalAmount, otherPaymentTotalAmount] = [received, otherwise].map(parts => money(Object.values(parts), part => part))
  return {
    ...{ ...received, ...otherwise, fundAccountTotalAmount, otherPaymentTotalAmount },
    cashAmount: paidInto('cash'),
    bankAmount: paidInto('bank'),
    onlineAmount: paidInto('online'),
    paymentTotalAmount: rounded(fundAccountTotalAmount + otherPaymentTotalAmount),
  }
}

export const returnedMoney = {
  'report.repayment.employee': report({
    rows({ tenant }, range) {
      const [bills, sales, debts] = [settlingBills(tenant, range), salesOf(tenant, range), debtsAt(tenant, range)]
      return uniq([...bills, ...sales, ...debts].map(({ employeeId }) => employeeId))
        .map((id) => {
          const his = <T extends { employeeId: string }>(rows: T[]) => rows.filter(({ employeeId }) => employeeId === id)
          const figures = { ...settledBy(tenant, his(bills)), saleAmount: worthOf(his(sales)), receivableBalance: worthOf(his(debts)) }
          return { id, employeeName: employeeName(tenant, id), ...figures, figures }
        })
        .filter(({ figures }) => Object.values(figures).some(Boolean))
        .sort((a, b) => b.fundAccountTotalAmount - a.fundAccountTotalAmount)
    },
    totals: rows => rows.length ? mapValues(rows[0].figures, (_, name) => money(rows, row => row[name])) : {},
  }),
}
