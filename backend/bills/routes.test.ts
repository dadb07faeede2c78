import type { Page } from '../kit/records'
import type { Bill, Line } from '@/api/bill'
import { beforeAll, expect, it } from 'vitest'
import { createApp } from '../app'
import { idOf } from '../kit/make'
import { Client } from '../testing/client'

const id = (...names: string[]) => idOf(names[0], '东桥食品批发', ...names.slice(1))
const REGULAR = id('customer', '好邻居便利店')
const JUICE = id('goods', '100%橙汁', '1L')

let boss: Client

beforeAll(async () => {
  boss = await new Client(createApp()).logIn('王建国')
})

function twoCases(client: Client, customerId: string) {
  const line = { id: '1', goodsId: JUICE, warehouseId: id('warehouse', '主仓库'), unitType: 1, unitQuantity: 2 }
  return client.get<Line[]>('bill/sale/goods/auto/complete', { billCatId: 5, comegoId: customerId, goodsInfo: [line] })
}

it('a bill saved twice is there once, and is closed when it is effective', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const count = async () => (await boss.get<Page<Bill>>('bill/sale/list/page', {})).total
  const before = await count()
  const created = await boss.get<Bill>('bill/sale/create', {})
  expect(await count()).toBe(before)

  const billDetail = await twoCases(boss, REGULAR)
  const bill = { ...created, customerId: REGULAR, billDetail, receivableAmount: Number(billDetail[0].saleAmount) }
  const save = (changes: Partial<Bill> = {}) => boss.ask<Bill>('bill/sale/save?tradeActionKind=20&ignoreError=false', { ...bill, ...changes })
  await save()
  expect(await save({ remarks: '第二次' })).toMatchObject({ success: true, result: { id: created.id } })
  expect(await count()).toBe(before + 1)
  expect(await boss.get(`bill/sale/detail/byid?id=${created.id}`)).toMatchObject({ billState: 0, remarks: '第二次', customerName: '好邻居便利店', billDetail: [{ quantity: 48 }] })

  const act = (action: string) => boss.get(`bill/sale/${action}?issync=1&ignoreError=false`, [{ billId: created.id }])
  expect(await act('unapprove')).toMatchObject({ handles: [{ handleFlag: false }] })
  expect(await act('active')).toMatchObject({ handles: [{ handleFlag: true }] })
  expect(await save()).toMatchObject({ success: false })
})

it.each([
  ['by quotation', '好邻居便利店', '报价单', 100],
  ['by price type, with a discount', '阳光超市', '批发价', 95],
  ['by price type, as a restaurant', '洪山桥食堂', '餐饮价', 100],
  ['as the last time', '湘春路面馆', '最近价格', 100],
])('prices goods for a customer %s', async (_, customer, priceSource, discountRate) => {
  const [line] = await twoCases(boss, id('customer', customer))
  expect(line).toMatchObject({ priceSource, discountRate, unitName: '箱', unitAssist: '2箱' })
  expect(line.unitAmount).toBeCloseTo(Number(line.originalPrice) * discountRate / 100 * 2, 2)
})

it('debts, reports and open items tell the same story', async () => {
  const report = async (name: string) => {
    const { aggregate } = await boss.get<Page<{ id: string }>>('report/task/realtime', { code: `report.current.view.${name}`, condition: { customerId: REGULAR, dateRangeKind: '90' }, pageSize: 1 })
    return Number(aggregate!.balance)
  }
  const customer = await boss.get<{ arrearsAmount: number, commonAdvanceReceiptsBalance: number }>(`customer/getone?id=${REGULAR}`)
  const open = await report('receivable') - await report('market.expenses') - customer.commonAdvanceReceiptsBalance
  expect(open).toBeGreaterThan(0)
  expect(customer.arrearsAmount).toBeCloseTo(open, 2)
})

it('pages through a finished report', async () => {
  const task = { code: 'report.current.view.receivable', condition: { dateRangeKind: '90' }, pageSize: 1 }
  const { records: first, total, aggregate } = await boss.get<Page<{ id: string }>>('report/task/realtime', task)
  expect(first).toHaveLength(1)
  const last = Math.ceil(total / 20)
  const { records } = await boss.get<Page<{ id: string }>>('report/list/page/1031', { data: { taskId: aggregate!.taskId }, page: { current: last, size: 20, orders: [{ column: 'billTime', asc: false }] } })
  expect(records).toHaveLength(total - (last - 1) * 20)
})

it('shows at what prices a customer has bought, by date and kind of sale', async () => {
  const history = async (filter: object) => (await boss.get<Page<{ id: string }>>('bill/sale/history/list/page', { data: { goodsId: JUICE, customerId: REGULAR, dateType: '10', ...filter } })).total
  expect(await history({ dateRangeKind: '55' })).toBe(41)
  expect(await history({ dateRangeKind: '50' })).toBe(2)
  expect(await history({ dateRangeKind: '55', saleSpecialCode: '2' })).toBe(0)
})

it('keeps the drafts of each user and kind of bill', async () => {
  const app = createApp()
  const [boss, salesman] = [await new Client(app).logIn('王建国'), await new Client(app).logIn('李晓明')]
  const list = (client: Client, path = 'bill/sale') => client.get<{ cacheKey: string }[]>(`${path}/cache/list`)
  await boss.get('bill/sale/cache/clean')
  await boss.get('/bill/sale/cache/save', { id: '1', remarks: '草稿' })
  await boss.get('bill/sale/cache/save', { id: '2' })

  const [, oldest] = await list(boss)
  expect(await boss.get(`bill/sale/cache/getbycachekey?cacheKey=${oldest.cacheKey}`)).toEqual({ id: '1', remarks: '草稿' })
  expect(await list(salesman)).toEqual([])
  expect(await list(boss, 'bill/sale/return')).toEqual([])

  await boss.get(`bill/sale/cache/delete/bycachekey?cacheKey=${oldest.cacheKey}`)
  expect(await list(boss)).toHaveLength(1)
  await boss.get('bill/sale/cache/clean')
  expect(await list(boss)).toEqual([])
})
