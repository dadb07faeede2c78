import type { StoredOrder } from './progress'
import type { Bill, LineStock } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleOf } from '../../testing/sale'

/** An effective order of four cases that locks them, and a way to ship some. */
async function lockedOrder() {
  const { client, bill } = await saleOf({ quantity: 4 })
  const [line] = bill.billDetail
  const available = async () => (await client.get<LineStock[]>('bill/sale/goods/stock/query', [line]))[0].availableStockQty
  const before = await available()
  const sent = { ...await client.get<Bill>('bill/sale/order/create', {}), customerId: bill.customerId, billDetail: [{ ...line, isLockInventory: true }], receivableAmount: undefined }
  const save = (changes: Partial<Bill>) => client.ask('bill/sale/order/save?tradeActionKind=42&ignoreError=true', { ...sent, ...changes })
  expect((await save({})).message).toBe('请选择预售主题')
  await save({ title: '年货节' })

  async function ship(unitQuantity: number) {
    const goodsInfo = [{ id: line.id, goodsId: line.goodsId, warehouseId: line.warehouseId, unitType: 0, unitQuantity, unitPrice: Number(line.unitPrice) / 24 }]
    const [sold] = await client.get<Bill['billDetail']>('bill/sale/goods/auto/complete', { comegoId: bill.customerId, goodsInfo })
    const sale = { customerId: bill.customerId, saleBookingId: sent.id, billDetail: [{ ...sold, busiOrderGoodsId: line.id }] }
    return client.ask<Bill>('bill/sale/save?tradeActionKind=42&ignoreError=true', sale)
  }

  return {
    ship,
    gone: async () => before - await available(),
    read: () => client.get<StoredOrder>(`bill/sale/order/detail/byid?id=${sent.id}`),
    act: (action: string, billId = sent.id) => client.ask<{ handles: { handleMsg: string }[] }>(`bill/sale/${action}`, [{ billId }]),
  }
}

it('shipments use an order up and complete it; undoing the last one opens it again', async () => {
  const { ship, gone, read, act } = await lockedOrder()
  expect(await gone()).toBe(96)

  await ship(48)
  expect(await read()).toMatchObject({ overStatus: 0, shippingAmountProcess: '50%' })
  expect(await gone()).toBe(96)
  expect((await ship(49)).message).toContain('不能超过可发货数量')
  expect((await act('order/inactive')).result.handles[0].handleMsg).toBe('订单已发货，不能取消生效')

  const { result: last } = await ship(48)
  expect(await read()).toMatchObject({ overStatus: 15, shippableAmount: 0 })
  await act('inactive', last.id)
  expect(await read()).toMatchObject({ overStatus: 0, shippingAmountProcess: '50%' })
})

it('an order that is completed by hand frees its goods and ships no more', async () => {
  const { ship, gone, act } = await lockedOrder()
  await act('order/over')
  expect(await gone()).toBe(0)
  expect((await ship(1)).message).toContain('已完结')
  await act('order/not/over')
  expect(await gone()).toBe(96)
})
