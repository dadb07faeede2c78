import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { AdvanceReceipt, FeeBill, MoneyPage, Receipt, WriteoffRow } from '@/api/moneyModel'
import type { BatchBill, BatchResult } from '@/api/receiptBatch'
import { describe, expect, it } from 'vitest'
import { createApp } from '../../app'
import { rounded, sumOf } from '../../kit/amounts'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'
import { saleOf } from '../../testing/sale'

const MAIN = '东桥食品批发'
const STRICT = '湘江食品配送'
const [SAVE, ACTIVE] = [20, 42]

const customerId = (name: string) => idOf('customer', MAIN, name)
const cash = (paymentAmount: number, tenant = MAIN) => [{ paymentType: 0, fundAccountId: idOf('fund account', tenant, '总部现金'), paymentAmount }]
const logIn = (name = '王建国') => new Client(createApp()).logIn(name)

function desk(client: Client, path = 'bill/receipt') {
  return {
    customer: (id: string) => client.get<Customer>(`customer/getone?id=${id}`),
    open: (comegoId: string, more = {}) => client.get<WriteoffRow[]>('bill/receipt/query/writeoff/bill', { comegoId, finReceiptPaymentType: '0', isEnableViewOtherSalemanDebt: true, ...more }),
    save: <B extends object>(bill: B, kind = SAVE) => client.ask<B & Receipt>(`${path}/save?tradeActionKind=${kind}`, bill),
    read: <B = Receipt>(id: string) => client.get<B>(`${path}/detail/byid?id=${id}`),
    /** Answers what the server has to say. */
    async act(action: string, billId: string) {
      const { message, result } = await client.ask<{ handles: { handleMsg: string }[] }>(`${path}/${action}`, [{ billId }])
      return message || result.handles[0].handleMsg
    },
  }
}

const taking = (row: WriteoffRow, writeoffAmount = row.writeoffAbleAmount) => ({ ...row, writeoffAmount })

describe('a receipt', () => {
  it('pays a part of a sale and a return to the cent, and gives it back when it is undone', async () => {
    const sale = await saleOf({ customer: '万家利市场部' })
    await sale.save({ billPayment: sale.paidBy() }, true, ACTIVE)
    const { customer, open, save, act } = desk(sale.client)
    const { id, customerId } = sale.bill
    const returned = (await open(customerId)).find(({ billCatId }) => billCatId === 6)!
    const state = async () => ({
      debt: (await customer(customerId)).arrearsAmount,
      open: (await open(customerId)).filter(({ billId }) => [id, returned.billId].includes(billId)).map(row => row.writeoffAbleAmount),
      tag: (await sale.read() as Bill & { billSettleMode: number }).billSettleMode,
    })
    const before = await state()
    expect(before).toMatchObject({ open: [returned.writeoffAbleAmount, sale.due], tag: 0 })

    const paid = rounded(100.01 + returned.writeoffAbleAmount)
    const writeoffs = [{ billId: id, writeoffAmount: 100.01 }, taking(returned)]
    const receipt = { id: '1', receiptType: '0', customerId, writeoffs, payments: { fundAccounts: cash(paid) } }
    expect((await save(receipt, ACTIVE)).message).toBe('')
    const after = { debt: rounded(before.debt! - paid), open: [rounded(sale.due - 100.01)], tag: 1 }
    expect(await state()).toEqual(after)

    // Sent again, as after a lost answer: it counts once.
    await save(receipt, ACTIVE)
    expect(await state()).toEqual(after)
    expect(await desk(sale.client, 'bill/sale').act('inactive', id)).toContain('已被收款单')

    await act('inactive', '1')
    expect(await state()).toEqual({ ...before, open: [0, after.open[0]] })
    await act('active', '1')
    await act('red', '1')
    expect(await state()).toEqual(before)
    expect(await desk(sale.client, 'bill/sale').act('inactive', id)).toBe('取消生效成功')
  })

  it.each<[string, (row: WriteoffRow) => Partial<Receipt>, string]>([
    ['payments that fall short', () => ({ payments: { fundAccounts: cash(99.99) } }), '不一致'],
    ['more than is open', row => ({ writeoffs: [taking(row, 900)], payments: { fundAccounts: cash(900) } }), '不能使用900'],
    ['one bill twice', row => ({ writeoffs: [taking(row), taking(row)], payments: { fundAccounts: cash(1720) } }), '不能使用1720'],
    ['more advance than there is', row => ({ writeoffs: [taking(row)], payments: { receiptsBalance: 860 } }), '预收款可用余额不足'],
    ['the bill of another customer', () => ({ customerId: customerId('阳光超市') }), '不是该往来单位的单据'],
  ])('is refused with %s', async (_, changes, message) => {
    const { open, save } = desk(await logIn())
    const id = customerId('红星批发部')
    const row = (await open(id)).find(({ writeoffAbleAmount }) => writeoffAbleAmount === 860)!
    const receipt = { receiptType: 0, customerId: id, writeoffs: [taking(row, 100)], payments: { fundAccounts: cash(100) } }
    expect((await save({ ...receipt, ...changes(row) })).message).toContain(message)
  })

  it('takes every way of paying, and loses what a correction leaves out', async () => {
    const client = await logIn()
    const { customer, open, save, read } = desk(client)
    const { id, otherCompanyId } = await customer(customerId('红星批发部'))
    const row = (await open(id)).find(({ writeoffAbleAmount }) => writeoffAbleAmount === 860)!
    const receipt = { id: '1', receiptType: 0, customerId: id, writeoffs: [taking(row)] }
    const payments = { fundAccounts: cash(799), receiptsBalance: 60, prepaidBalance: 100, earnestMoney: 100 }
    await save({ ...receipt, payments, eraseOddAmount: 1, remarks: '当面点清' })
    expect(await read('1')).toMatchObject({ receiptAmount: 859, createName: '王建国' })

    await save({ ...receipt, payments: { ...payments, fundAccounts: cash(800) } }, ACTIVE)
    expect(await read('1')).toMatchObject({ receiptAmount: 860, validName: '王建国' })
    expect(await read('1')).not.toHaveProperty('remarks')
    expect((await open(otherCompanyId!, { finReceiptPaymentType: 4 })).at(-1)).toMatchObject({ billId: '1', writeoffAbleAmount: 100 })
  })

  it('spreads an amount with market expenses counting against it', async () => {
    const rows = await desk(await logIn()).open(customerId('万家利市场部'), { isAutomaticAssign: true, assignAmount: 2000, automaticAssignOrder: '2' })
    expect(rows.some(({ billCatId }) => billCatId === 33)).toBe(true)
    expect(sumOf(rows, ({ billCatId, writeoffAmount = 0 }) => billCatId === 33 ? -writeoffAmount : writeoffAmount)).toBe(2000)
  })

  it('can only be saved by somebody who may not let it take effect', async () => {
    const { save } = desk(await logIn('冯雪'))
    const receipt = { receiptType: 6, receivableAmount: 5, payments: { fundAccounts: cash(5) } }
    expect((await save(receipt, ACTIVE)).message).toBe('您没有生效的权限')
    expect((await save(receipt)).success).toBe(true)
  })
})

describe('a batch', () => {
  async function batchOf() {
    const client = await logIn()
    const open = await client.get<BatchBill[]>('bill/sale/query/batch/recepayment/bill', { billCatIds: [5], isNotViewBalanceZero: true })
    const bills = open.slice(0, 12).map(bill => ({ ...bill, handledId: bill.handledBy, writeoffAmount: bill.writeoffAbleAmount }))
    const send = (id: string, recepayableBills = bills) => client.get<BatchResult>('bill/receipt/batch/recepayment', {
      id,
      isActive: true,
      recepayableBills,
      payment: cash(rounded(sumOf(recepayableBills, ({ writeoffAmount }) => writeoffAmount)))[0],
    })
    return { client, bills, send, count: async () => (await client.get<MoneyPage<Receipt>>('bill/receipt/list/page', {})).total }
  }

  it('names each scanned bill in its remark, also one that can be received', async () => {
    const { client, bills: [{ billNo }] } = await batchOf()
    expect(await client.get('bill/sale/query/batch/recepayment/bill', { billNos: [billNo, 'XS0'] })).toMatchObject([
      { isPossibleRecepayment: true, tipMsg: expect.stringContaining(billNo!) },
      { isPossibleRecepayment: false, tipMsg: expect.stringContaining('XS0') },
    ])
  })

  it('makes one receipt for each customer and handler, once', async () => {
    const { bills, send, count } = await batchOf()
    const expected = await count() + new Set(bills.map(({ comegoId, handledId }) => `${comegoId}/${handledId}`)).size
    expect(await send('1')).toEqual(await send('1'))
    expect((await send('2')).handleFlag).toBe(false)
    expect(await count()).toBe(expected)
  })

  it('books nothing when its last bill is wrong', async () => {
    const { bills, send, count } = await batchOf()
    const before = await count()
    const result = await send('1', [...bills.slice(0, -1), { ...bills.at(-1)!, writeoffAmount: 999_999 }])
    expect(result.data).toEqual([{ handleMsg: expect.stringContaining(bills.at(-1)!.billNo!) }])
    expect(await count()).toBe(before)
  })
})

describe('an advance', () => {
  it('pays the next sale, and then keeps its effect', async () => {
    const sale = await saleOf({ customer: '圭塘饭馆' })
    const { customer, save, act } = desk(sale.client, 'bill/fin/advance/receipts')
    const { customerId } = sale.bill
    const advance = { id: '1', customerId, advanceReceiptsAmount: sale.due, preferentialAmount: 10 }
    expect((await save({ ...advance, payments: cash(sale.due) }, ACTIVE)).message).toContain('不一致')
    await save({ ...advance, payments: cash(rounded(sale.due - 10)) }, ACTIVE)
    expect((await customer(customerId)).advanceReceiptsBalance).toBe(sale.due)
    expect((await sale.save({ billPayment: [{ paymentType: 5, paymentAmount: sale.due }] }, true, ACTIVE)).message).toBe('')
    expect(await act('red', '1')).toContain('已被使用')
  })

  it('lowers what is open on its order, and pays nothing else', async () => {
    const client = await logIn()
    const { customer, read, act } = desk(client, 'bill/fin/advance/receipts')
    const [{ id, customerId }] = (await client.get<MoneyPage<AdvanceReceipt>>('bill/fin/advance/receipts/list/page', { data: { isSaleBooking: true } })).records
    const state = async () => [(await read<AdvanceReceipt>(id)).receivableAvailableAmount!, (await customer(customerId!)).commonAdvanceReceiptsAmount]
    const [open, usable] = await state()
    await act('active', id)
    expect(await state()).toEqual([rounded(open! - 100), usable])
  })
})

it('settles a fee bill at its saving, or where the tenant wants it when it takes effect', async () => {
  async function unsettled(client: Client) {
    const { records: [{ details }] } = await client.get<MoneyPage<FeeBill>>('bill/fee/expense/list/page', { data: { keywords: '打印纸' } })
    return desk(client, 'bill/fee/expense').save({ id: '1', details })
  }
  expect((await unsettled(await logIn())).message).toContain('不一致')

  const strict = await new Client(createApp()).logIn('周志强', STRICT)
  const { read, act } = desk(strict, 'bill/fee/expense')
  await unsettled(strict)
  const { tblActions } = await read('1')
  expect(tblActions?.tbView.filter(code => [42, 94].includes(code))).toEqual([94])
  expect(await act('active', '1')).toContain('不一致')
  await strict.get('bill/fee/expense/save/payment', { id: '1', payments: { fundAccounts: cash(86.5, STRICT) } })
  expect(await read('1')).toMatchObject({ billState: 3, paymentFundAccountAmount: 86.5 })
})
