import { expect, it } from 'vitest'
import { accountedBill, accountTotals, kindTiles, ofKind, paidBills, paidInto } from './sums'

function paid(billNo: string, paymentType: number, paymentAmount: number | string, account?: string) {
  return { billNo, billType: 0, paymentType, paymentAmount, fundAccountId: account, fundAccountName: account }
}

const payments = [paid('B', 5, 7), paid('B', 0, 10.1, '9'), paid('A', 0, '20.2', '9'), paid('B', 0, -4, '3'), paid('A', 2, 99), paid('B', 5, 1)]

it('gives a tile to each kind of money that came in, and none to debts', () => {
  expect(kindTiles(payments).map(({ name, paymentAmount }) => [name, paymentAmount])).toEqual([['收现款', 26.3], ['普通预收', 8]])
})

it('tells cash by bill and by account, in the order of the first payments', () => {
  const cash = ofKind(payments, 0)
  expect(paidBills(cash, 0, '收现款').map(({ billNo, moneyList }) => [billNo, moneyList.length])).toEqual([['B', 2], ['A', 1]])
  expect(accountTotals(cash)).toEqual([{ name: '9', count: 2, amount: 30.3 }, { name: '3', count: 1, amount: -4 }])
  expect(paidBills(ofKind(payments, 5), 5, '普通预收')).toHaveLength(2)
})

it('counts for an account only what went into it', () => {
  expect(paidInto([accountedBill({ sourceId: '1', linkBillNo: 'B', accountPayments: ofKind(payments, 0) })], '9')).toBe(30.3)
})
