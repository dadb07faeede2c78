import type { StoredBill } from '../../bills/billType'
import type { Page } from '../../kit/records'
import type { Bill, MarketGoods, OrderLine, Shippable } from '@/api/bill'
import { beforeAll, expect, it } from 'vitest'
import { createApp } from '../../app'
import { CANCELLED, SAVED } from '../../bills/states'
import { Client } from '../../testing/client'

let boss: Client

beforeAll(async () => {
  boss = await new Client(createApp()).logIn('王建国')
})

async function billOf(remarks: string) {
  const { records: [{ id }] } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { data: { keywords: remarks, state: [0] } })
  return boss.get<Bill>(`bill/sale/detail/byid?id=${id}`)
}

it('goods leave their order when they are sold, and come back when the sale is undone', async () => {
  const { id, saleBookingId, shippableAmount, billDetail: [line] } = await billOf('夏季饮料订货')
  const left = async () =>
    (await boss.get<Shippable[]>('bill/sale/order/refresh/shippable', { saleBookingId, busiOrderGoodsIds: [line.busiOrderGoodsId] }))[0].shippableQuantity
  const before = await left()
  expect(line).toMatchObject({ shippableQuantity: before })

  await boss.get('bill/sale/active?ignoreError=true', [{ billId: id }])
  expect(await left()).toBe(before - Number(line.quantity))
  const order = await boss.get<Bill>(`bill/sale/order/detail/byid?id=${saleBookingId}`)
  expect(order.shippableAmount).toBeLessThan(shippableAmount!)
  expect(order.billDetail.find(({ id }) => id === line.busiOrderGoodsId) as OrderLine).toMatchObject({ shippableQuantity: before - Number(line.quantity) })

  await boss.get('bill/sale/inactive', [{ billId: id }])
  expect(await left()).toBe(before)
})

it('a bill takes its goods off the agreement as soon as it is saved', async () => {
  const { id, dataSourceId, billDetail } = await billOf('堆头活动兑付')
  const left = async () => (await boss.get<MarketGoods[]>(`busi/mkt/activity/sign/goods/detail?id=${dataSourceId}`)).map(({ goodsId, alterGoodsNum }) => [goodsId, alterGoodsNum])
  expect(await left()).toEqual(billDetail.map(({ goodsId, quantity }) => [goodsId, 12 - Number(quantity)]))
  await boss.get('bill/sale/cancel', [{ billId: id }])
  expect(await left()).toEqual(billDetail.map(({ goodsId }) => [goodsId, 12]))
})

it('a void order adds nothing to the sum of the list', async () => {
  const list = (state: number[]) => boss.get<Page<StoredBill> & { aggregate: { unitAmount: number } }>('bill/sale/order/list/page', { data: { state } })
  const before = (await list([SAVED, CANCELLED])).aggregate.unitAmount
  const { records: [{ id, unitAmount }] } = await list([SAVED])
  await boss.get('bill/sale/order/cancel', [{ billId: id }])
  const { records, aggregate } = await list([SAVED, CANCELLED])
  expect(records.map(({ id }) => id)).toContain(id)
  expect(aggregate.unitAmount).toBeCloseTo(before - unitAmount!, 2)
})
