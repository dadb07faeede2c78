import type { Versions } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { PaymentLine } from '@/api/bill'
import type { FeePayments, MoneyBill, ReceiptPayments, WriteoffRow } from '@/api/moneyModel'
import { mapValues, omit, pick, sortBy } from 'es-toolkit'
import { figure } from '../../lines/calculation'

/** Lists that the server adds: which bills were used as payment. */
const DETAILS = ['offsetPayablesDetails', 'offsetOtherPayablesDetails', 'offsetOtherReceivableDetails'] as const

type Payments = Partial<ReceiptPayments & FeePayments>

const NOTHING_PAID: Required<Omit<Payments, typeof DETAILS[number] | 'accountingPeriodDays'>> = {
  fundAccounts: [],
  handlerCollections: [],
  receiptsBalance: 0,
  prepaidBalance: 0,
  earnestMoney: 0,
  offsetPayables: [],
  offsetOtherPayables: [],
  offsetOtherReceivables: [],
  otherCompanys: [],
}

/** What is compared of open bills that were used as payment: the server need not give back the rest. */
const used = (lines: PaymentLine[] = []) => lines.map(line => pick(line, ['recepayableId', 'paymentAmount']))

/** The payments with every way of paying. A way that is missing is no longer used: it counts as nothing paid, not as unknown. */
function paidIn(payments: Payments = {}): object {
  if (Array.isArray(payments))
    return payments
  const paid = mapValues(NOTHING_PAID, (nothing, way) => Array.isArray(nothing) ? payments[way] ?? nothing : figure(payments[way] as typeof nothing))
  return {
    ...omit(payments, [...DETAILS]),
    ...paid,
    offsetPayables: used(payments.offsetPayables),
    offsetOtherPayables: used(payments.offsetOtherPayables),
  }
}

/** Left out of the comparison: sums that follow from the chosen bills, and notes of the pages on how a receipt was begun. */
const ASIDE = ['writeoffReceivableAmount', 'writeoffOtherReceivableAmount', 'writeoffExpensesAmount', 'isChooseOther', 'isVisitAdd', 'goVisit'] as const

/** What the user enters for each bill that a receipt pays: which one, how much, and a remark. The rest changes by itself, and the server sorts them in its own way. */
function received(rows: WriteoffRow[] = []): object[] {
  return sortBy(rows.map(row => pick(row, ['recepayableId', 'billId', 'writeoffAmount', 'remarks'])), ['billId', row => Number(row.writeoffAmount), 'recepayableId'])
}

export function versionsOf<B extends MoneyBill>({ cat, api, body, loaded = bill => bill, partyOf, restOf }: MoneyType<B>): Versions<B> {
  return {
    cat,
    async read(id) {
      const found = await api.getByid({ id })
      return found && loaded(found)
    },
    create: api.create,
    body(bill) {
      const { payments, writeoffs } = bill as { payments?: Payments, writeoffs?: WriteoffRow[] }
      return { ...omit(body(bill) as Record<string, unknown>, [...ASIDE]), payments: paidIn(payments), writeoffs: received(writeoffs) }
    },
    sharesOnlyId: (stored, typed) => partyOf(stored) !== partyOf(typed),
    added: restOf,
  }
}
