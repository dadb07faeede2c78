import type { StoredBill } from '../bills/billType'
import type { Page } from '../kit/records'
import type { ToDo } from '../system/catalog'
import type { Customer } from '@/api/customer'
import type { StockBatch } from '@/api/goods'
import { expect, it } from 'vitest'
import { idOf } from '../kit/make'
import { sampleTenants } from '../system/tenants'
import { saleOf } from '../testing/sale'
import { ledgerOf } from './ledger'

const id = (...names: string[]) => idOf(names[0], '东桥食品批发', ...names.slice(1))

it('debt, open items, stock and batches follow a sale through effect, its undoing and its reversal', async () => {
  const goodsId = id('goods', '晨露纯牛奶', '250ml')
  const { client, bill, due, paidBy, save, act, read, stock } = await saleOf({ line: { goodsId } })
  const { customerId, warehouseId } = bill
  const figures = async () => {
    const report = await client.get<Page<{ id: string }>>('report/task/realtime', { code: 'report.current.view.receivable', condition: { customerId } })
    return {
      debt: (await client.get<Customer>(`customer/getone?id=${customerId}`)).arrearsAmount!,
      open: Number(report.aggregate!.balance),
      items: report.total,
      stock: await stock(),
      batches: await client.get<StockBatch[]>('bill/sale/goods/batch/query', { goodsId, warehouseId }),
    }
  }
  const before = await figures()
  await save({ billPayment: paidBy({ paymentType: 0, paymentAmount: 10, fundAccountId: id('fund account', '总部现金') }) }, true)
  expect(await figures()).toEqual(before)

  for (const undo of ['inactive', 'red']) {
    await act('active', true)
    await act('verify')
    const after = await figures()
    expect(after).toMatchObject({
      debt: expect.closeTo(before.debt + due - 10, 2),
      open: expect.closeTo(before.open + due - 10, 2),
      items: before.items + 1,
      stock: before.stock - 48,
    })
    expect(after.batches[0]).not.toEqual(before.batches[0])
    expect(after.batches.at(-1)).toEqual(before.batches.at(-1))
    expect(await read()).toMatchObject({ billSettleMode: 1 })
    await act(undo)
    expect(await figures()).toEqual(before)
  }
})

it('refuses money that comes from nowhere, and keeps what it had', () => {
  const ledger = ledgerOf(sampleTenants()[0])
  const source = { billId: '1', billNo: 'SK1', billCatId: 34, time: '' }
  const cash = { book: 'fund', of: 'cash' } as const
  ledger.post(source, [{ ...cash, amount: 0.3 }, { book: 'advance', of: 'a', amount: 0.1 }, { book: 'receivable', of: 'a', amount: -0.2 }])
  expect(() => ledger.post(source, [{ ...cash, amount: 5 }])).toThrow('SK1')
  expect(ledger.read(cash).balance).toBe(0.3)
})

it('a to-do entry counts the bills that its list opens with', async () => {
  const { client, save } = await saleOf()
  await save({}, true)
  const toDos = (await client.get<ToDo[]>('dashboard/todo/task')).filter(({ billCatId }) => billCatId === 5)
  expect(toDos).toHaveLength(2)
  for (const { billStates, billCount } of toDos)
    expect((await client.get<Page<StoredBill>>('bill/sale/list/page', { data: { state: [billStates], billCatIds: [5] } })).total).toBe(billCount)
  await client.logIn('赵小兵')
  expect(await client.get('dashboard/todo/task')).not.toContainEqual(expect.objectContaining({ billCatId: 5 }))
})
