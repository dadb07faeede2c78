import type { Page } from '../kit/records'
import type { StoredBill } from './billType'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { expect, it } from 'vitest'
import { createApp } from '../app'
import { Client } from '../testing/client'
import { saleOf } from '../testing/sale'

const codes = { approve: 50, unapprove: 52, active: 42, inactive: 44, cancel: 35, red: 46, verify: 55 }

it.each(['王建国', '李晓明', '赵小兵'])('does for %s what his buttons offer, and nothing else', async (name) => {
  const client = await new Client(createApp()).logIn(name)
  const wrong: string[] = []
  for (const state of [0, 6, 3, 4, 5, 10]) {
    const { records } = await client.get<Page<StoredBill>>('bill/sale/list/page', { data: { state: [state] }, page: { size: 50, orders: [{ column: 'businessTime', asc: true }] } })
    // An action that succeeds has changed its bill, so the next action is tried on the next bill.
    for (const [action, code] of Object.entries(codes)) {
      const [bill] = records
      const { success, result } = await client.ask<{ handles: { handleFlag: boolean }[] }>(`bill/sale/${action}?ignoreError=true`, [{ billId: bill.id }])
      const isDone = success && result.handles[0].handleFlag
      if (isDone)
        records.shift()
      if (isDone !== Boolean(bill.tblActions!.tbListRow?.includes(code)))
        wrong.push(`${action} in state ${state}`)
    }
  }
  expect(wrong).toEqual([])
}, 20_000)

it('a reversed bill gives back goods, advance and debt, and its counter-bill cancels it out', async () => {
  const { client, bill, due, paidBy, save, act, read, stock } = await saleOf({ customer: '江边烧烤' })
  const customer = async () => {
    const { arrearsAmount, commonAdvanceReceiptsBalance } = await client.get<Customer>(`customer/getone?id=${bill.customerId}`)
    return { arrearsAmount, commonAdvanceReceiptsBalance }
  }
  const before = { ...await customer(), stock: await stock() }
  await save({ billPayment: paidBy({ paymentType: 5, paymentAmount: 50 }) })
  await act('active', true)
  expect({ ...await customer(), stock: await stock() }).toEqual({
    arrearsAmount: expect.closeTo(before.arrearsAmount! + due, 2),
    commonAdvanceReceiptsBalance: before.commonAdvanceReceiptsBalance! - 50,
    stock: before.stock - 48,
  })

  expect(await act('red')).toMatchObject({ success: true })
  expect({ ...await customer(), stock: await stock() }).toEqual(before)
  expect(await read()).toMatchObject({ billState: 4 })
  const { records: [reversal] } = await client.get<Page<Bill>>('bill/sale/list/page', { data: { state: [5], keywords: bill.billNo } })
  expect(await read(reversal.id)).toMatchObject({ billState: 5, receivableAmount: -due, billDetail: [{ quantity: -48, unitAssist: '-2箱' }] })
})

it('a copy starts a life of its own', async () => {
  const { client, bill, save, read } = await saleOf({ line: { remarks: '冰的' } })
  const gift = { ...bill.billDetail[0], id: '2', parentId: '1', saleSpecialCode: '2', saleAmount: 0 }
  await save({ billDetail: [...bill.billDetail, gift], remarks: '原单' }, true)
  const copy = await client.get<Bill>('bill/sale/copy', { billId: bill.id })
  const [line, copiedGift] = copy.billDetail
  expect(copy).toMatchObject({ customerName: '阳光超市', tblActions: { tbAdd: expect.arrayContaining([20, 50]) } })
  expect(copy.billPayment).toBeUndefined()
  expect(copiedGift.parentId).toBe(line.id)
  expect(new Set([copy.id, bill.id, copy.billNo, bill.billNo, line.id, '1', copiedGift.id, '2']).size).toBe(8)
  await expect(read(copy.id)).rejects.toThrow()

  expect(await save(copy, true)).toMatchObject({ success: true })
  expect(await read()).toMatchObject({ remarks: '原单', billDetail: [{ id: '1' }, { id: '2' }] })
})

it('takes the business time that is chosen when a bill takes effect', async () => {
  const { save, act, read } = await saleOf()
  await save()
  const businessTime = '2024-02-29 08:00:00'
  await act('active', true, { businessTime })
  expect(await read()).not.toMatchObject({ businessTime })
  await act('inactive')
  await act('active', true, { businessTime, needUpdateBusinessTime: true })
  expect(await read()).toMatchObject({ businessTime })
})

it('a stored bill is changed only as long as nobody has approved it', async () => {
  const { save, act, read } = await saleOf()
  await save({}, true)
  expect(await save({ remarks: '改' }, true, 50)).toMatchObject({ success: true })
  expect(await read()).toMatchObject({ billState: 6, remarks: '改' })
  expect(await save({ remarks: '再改' }, true)).toMatchObject({ success: false })
  expect(await save({ remarks: '再改' }, true, 52)).toMatchObject({ success: true })
  expect(await read()).toMatchObject({ billState: 0, remarks: '再改' })
  await act('cancel')
  expect(await save({}, true)).toMatchObject({ success: false })
})
