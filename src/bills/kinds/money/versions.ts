import type { Versions } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { PaymentLine } from '@/api/bill'
import type { FeePayments, MoneyBill, ReceiptPayments, WriteoffRow } from '@/api/moneyModel'
import { mapValues, omit, pick, sortBy } from 'es-toolkit'
import { figure } from '../../lines/calculation'

/** What the server adds: which bills have paid. */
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

/** The server need not give back all that it was told of an open bill. */
const used = (lines: PaymentLine[] = []) => lines.map(line => pick(line, ['recepayableId', 'paymentAmount']))

/** A way of paying that was given up is missing: it counts as nothing, and not as unknown. */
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

/** What follows from the bills that are received, and what only tells the pages how a receipt was begun. */
const ASIDE = ['writeoffReceivableAmount', 'writeoffOtherReceivableAmount', 'writeoffExpensesAmount', 'isChooseOther', 'isVisitAdd', 'goVisit'] as const

/** Of an open bill only that is entered: which it is, how much of it is received, and why. What is open of it changes, and the server lists the bills in an order of its own. */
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
    isNext: (stored, typed) => partyOf(stored) !== partyOf(typed),
    added: restOf,
  }
}
