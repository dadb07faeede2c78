import type { Versions } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { PaymentLine } from '@/api/bill'
import type { FeePayments, MoneyBill, ReceiptPayments } from '@/api/moneyModel'
import { mapValues, omit, pick } from 'es-toolkit'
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

export function versionsOf<B extends MoneyBill>({ cat, api, body, loaded = bill => bill, partyOf, restOf }: MoneyType<B>): Versions<B> {
  return {
    cat,
    async read(id) {
      const found = await api.getByid({ id })
      return found && loaded(found)
    },
    create: api.create,
    body: bill => ({ ...body(bill), payments: paidIn((bill as { payments?: Payments }).payments) }),
    isNext: (stored, typed) => partyOf(stored) !== partyOf(typed),
    added: restOf,
  }
}
