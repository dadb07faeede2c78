import type { BalanceAnswer, PaymentLine } from '@/api/bill'
import type { OffsetRow } from '@/api/offsetBill'
import { beforeAll, expect, it } from 'vitest'
import { idOf } from '../../kit/make'
import { saleOf } from '../../testing/sale'

const CUSTOMER = '江边烧烤'
const cash = { fundAccountId: idOf('fund account', '东桥食品批发', '总部现金') }

let sale: Awaited<ReturnType<typeof saleOf>>
let expenses: OffsetRow[]

function askExpenses(billId: string) {
  return sale.client.get<OffsetRow[]>('bill/fee/expense/query/offset/bill', { billId, comegoId: sale.bill.customerId, comegoType: 1, offsetKind: 4 })
}

beforeAll(async () => {
  sale = await saleOf({ customer: CUSTOMER })
  expenses = await askExpenses(sale.bill.id)
})

function offset({ recepayableId, billNo, offsetAbleAmount }: OffsetRow, more = 0): PaymentLine {
  return { paymentType: 4, marketExpensesId: recepayableId, billNo, paymentAmount: Number((offsetAbleAmount + more).toFixed(2)) }
}

it.each<[string, () => PaymentLine[], string]>([
  ['money without an account', () => [{ paymentType: 0, paymentAmount: 5 }], '请选择资金账户'],
  ['an account that nobody has', () => [{ paymentType: 0, paymentAmount: 5, fundAccountId: '1' }], '请选择资金账户'],
  ['more than was paid in advance', () => [{ paymentType: 5, paymentAmount: 900 }], '预收款可用余额不足'],
  ['more than an open bill holds', () => [offset(expenses.find(({ offsetAbleAmount }) => offsetAbleAmount > 0)!, 0.01)], '可冲抵余额不足'],
  ['more than a negative one takes', () => [offset(expenses.find(({ offsetAbleAmount }) => offsetAbleAmount < 0)!, -0.01)], '可冲抵余额不足'],
])('refuses %s', async (_, payments, message) => {
  const billPayment = sale.paidBy(...payments())
  expect(await sale.save({ billPayment }, true)).toMatchObject({ success: false, message: expect.stringContaining(message) })
})

it('a bill locks what pays it for other bills, not for itself', async () => {
  const { client, bill, paidBy, save } = sale
  const advanceFor = async (billId: string) =>
    (await client.get<BalanceAnswer>('bill/sale/query/advance/balance/lock/bill', { billId, comegoType: 1, comegoId: bill.customerId })).commonAdvanceReceiptsAmount
  const free = await advanceFor(bill.id)
  const negative = expenses.find(({ offsetAbleAmount }) => offsetAbleAmount < 0)!
  expect(await save({ billPayment: paidBy({ paymentType: 5, paymentAmount: 40 }, offset(negative)) }, true)).toMatchObject({ success: true })

  expect([await advanceFor(bill.id), await advanceFor('')]).toEqual([free, free! - 40])
  expect(await askExpenses(bill.id)).toEqual(expenses)
  expect(await askExpenses('')).toContainEqual(expect.objectContaining({ recepayableId: negative.recepayableId, offsetAbleAmount: 0 }))
})

it('settles an approved bill alone, then lets it take effect with other payments', async () => {
  const { client, bill, due, paidBy, save, act, read } = await saleOf()
  const settle = (kind: number, billPayment: PaymentLine[], eraseOddAmount = 0) =>
    client.ask(`bill/sale/payment/save?tradeActionKind=${kind}&ignoreError=true`, { billId: bill.id, billPayment, eraseOddAmount })
  const half = paidBy({ paymentType: 0, paymentAmount: 10, ...cash })
  await save({}, true)
  expect(await settle(102, half)).toMatchObject({ success: false })
  await act('approve', true)
  expect(await settle(102, half)).toMatchObject({ success: true })
  expect(await read()).toMatchObject({ billState: 6, billSettleMode: 1, openAmount: expect.closeTo(due - 10, 2) })

  const rest = Number((due - 0.5).toFixed(2))
  expect(await settle(42, [{ paymentType: 0, paymentAmount: rest, ...cash }], 0.5)).toMatchObject({ success: true })
  expect(await read()).toMatchObject({ billState: 3, billSettleMode: 2, openAmount: 0, receivableAmount: rest })
  expect(await settle(20, [])).toMatchObject({ success: false })
})
