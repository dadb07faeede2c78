import type { TenantName } from './data/tenants'
import type { Bill, Line, LineStock } from '@/api/bill'
import { expect, it } from 'vitest'
import { createApp } from './app'
import { Client } from './client'
import { idOf } from './data/make'

/** A manager with one line of juice for a customer, ready to be saved. */
async function saleOf(name: string, tenant: TenantName, unitQuantity: number, changes: Partial<Line> = {}) {
  const id = (...names: string[]) => idOf(names[0], tenant, ...names.slice(1))
  const client = await new Client(createApp()).logIn(name, tenant)
  const customerId = id('customer', '阳光超市')
  const wanted = { id: '1', goodsId: id('goods', '100%橙汁', '1L'), warehouseId: id('warehouse', '主仓库'), unitType: 1, unitQuantity, ...changes }
  const billDetail = await client.get<Line[]>('bill/sale/goods/auto/complete', { billCatId: 5, comegoId: customerId, goodsInfo: [wanted] })
  const created = await client.get<Bill>('bill/sale/create', {})
  const bill = { ...created, customerId, billDetail, receivableAmount: Number(billDetail[0].saleAmount) }
  return {
    bill,
    save: (changes: Partial<Bill> = {}, ignoreError = false, kind = 20) =>
      client.ask<Bill>(`bill/sale/save?tradeActionKind=${kind}&ignoreError=${ignoreError}`, { ...bill, ...changes }),
    act: (action: string, ignoreError = false) =>
      client.ask(`bill/sale/${action}?issync=1&ignoreError=${ignoreError}`, [{ billId: created.id }]),
    stock: async () => (await client.get<LineStock[]>('bill/sale/goods/stock/query', [wanted]))[0].bookStockQty,
  }
}

it('takes goods out of the stock when the bill takes effect, and puts them back', async () => {
  const { save, act, stock } = await saleOf('王建国', '东桥食品批发', 2)
  const before = await stock()
  await save()
  expect(await stock()).toBe(before)
  await act('active')
  expect(await stock()).toBe(before - 48)
  await act('inactive')
  expect(await stock()).toBe(before)
})

it('warns of a low price, and saves when the user goes on', async () => {
  const { save } = await saleOf('王建国', '东桥食品批发', 1, { unitPrice: 10 })
  expect(await save()).toMatchObject({ success: false, result: expect.arrayContaining([expect.objectContaining({ handleTitle: '低于底价', isBlockEx: false })]) })
  expect(await save({}, true)).toMatchObject({ success: true })
})

it('lets nobody sell what a strict tenant doesn\'t have', async () => {
  const { save } = await saleOf('周志强', '湘江食品配送', 5000)
  const refusal = { success: false, result: [{ handleTitle: '库存不足', isBlockEx: true }] }
  expect(await save()).toMatchObject(refusal)
  expect(await save({}, true)).toMatchObject(refusal)
})

it.each<[string, (bill: Bill) => Partial<Bill>]>([
  ['an amount that isn\'t price × quantity', ({ billDetail: [line] }) => ({ billDetail: [{ ...line, unitAmount: Number(line.unitAmount) + 0.01, saleAmount: Number(line.unitAmount) + 0.01 }] })],
  ['a quantity that isn\'t the one shown', ({ billDetail: [line] }) => ({ billDetail: [{ ...line, quantity: 47 }] })],
  ['another sum than its lines have', ({ receivableAmount = 0 }) => ({ receivableAmount: receivableAmount + 1 })],
  ['payments that don\'t add up', ({ receivableAmount = 0 }) => ({ billPayment: [{ paymentType: 2, paymentAmount: receivableAmount - 1 }] })],
])('refuses %s', async (_, wrong) => {
  const { bill, save } = await saleOf('王建国', '东桥食品批发', 2)
  expect(await save(wrong(bill), true)).toMatchObject({ success: false, code: '5001' })
  expect(await save({}, true)).toMatchObject({ success: true })
})
