import type { ReceiptPayments } from '@/api/moneyModel'
import { expect, it } from 'vitest'
import { paymentLines, paymentsOf } from './payments'

const stored: ReceiptPayments = {
  fundAccounts: [{ paymentType: 0, fundAccountId: 'cash', paymentAmount: 10 }],
  handlerCollections: [{ paymentType: 1, handledBy: 'A', paymentAmount: 1 }, { paymentType: 1, handledBy: 'B', paymentAmount: 2 }],
  receiptsBalance: -3,
  prepaidBalance: 4,
  earnestMoney: 5,
  accountingPeriodDays: 0,
  offsetPayables: [{ paymentType: 3, recepayableId: 'P', paymentAmount: 6 }],
  offsetPayablesDetails: [{ recepayableId: 'P', billNo: 'CG1', offsetAmount: 6 }],
}

it('come back from the settlement form as they went in', () => {
  expect(paymentsOf(paymentLines(stored), stored)).toMatchObject(stored)
})

it('show no old bills beside an offset that has changed', () => {
  const lines = paymentLines(stored).map(line => line.recepayableId ? { ...line, paymentAmount: '5' } : line)
  const { offsetPayables, offsetPayablesDetails } = paymentsOf(lines, stored)
  expect([offsetPayables, offsetPayablesDetails]).toMatchObject([[{ billNo: 'CG1', paymentAmount: 5 }], undefined])
})
