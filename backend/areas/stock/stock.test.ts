import type { Page } from '../../kit/records'
import type { DispatchBill } from '@/api/dispatch'
import type { OffsetRow } from '@/api/offsetBill'
import type { ProfitLossBill } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import type { StockReportRow } from '@/api/stockReport'
import type { StockTakingBill } from '@/api/stockTaking'
import dayjs from 'dayjs'
import { beforeAll, expect, it } from 'vitest'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'
import { financeOf } from './profitLoss'

const id = (...names: string[]) => idOf(names[0], '东桥食品批发', ...names.slice(1))
const MILK = id('goods', '晨露纯牛奶', '250ml')
const [MAIN, COLD] = [id('warehouse', '主仓库'), id('warehouse', '冷库')]

let boss: Client

beforeAll(async () => {
  boss = await new Client(createApp()).logIn('王建国')
}, 30_000)

async function rows(code: string, warehouseId: string, goodsIds = [MILK]) {
  const condition = { goodsIds, warehouseIds: [warehouseId] }
  return (await boss.get<Page<StockReportRow>>('report/task/realtime', { code: `report.stg.stock.${code}`, condition })).records
}

function milk(path: string, warehouseId: string, unitQuantity: number) {
  return boss.get<StockLine[]>(`${path}/goods/auto/complete`, { goodsInfo: [{ goodsId: MILK, warehouseId, unitType: 0, unitQuantity }] })
}

it('a transfer holds its goods, takes the oldest batch along, and every step can be undone', async () => {
  const figures = async () => {
    const [[from], [to], batches] = [await rows('10', MAIN), await rows('10', COLD), await rows('manufacture.date.20', COLD)]
    const oldest = batches.filter(({ manufactureDate }) => dayjs().diff(manufactureDate, 'day') > 150)
    return [from.bookQuantity, from.availableStockQuantity, to.prepareReceiveQuantity!, to.bookQuantity, oldest[0]?.bookQuantity ?? 0]
  }
  const before = await figures()
  const change = async () => (await figures()).map((figure, place) => figure - before[place])
  const created = await boss.get<DispatchBill>('bill/dispatch/create', {})
  const bill = { ...created, outWarehouseId: MAIN, inWarehouseId: COLD, billDetail: await milk('bill/dispatch', MAIN, 5) }
  expect(await boss.ask('bill/dispatch/save', { ...bill, inWarehouseId: MAIN })).toMatchObject({ success: false })
  await boss.get('bill/dispatch/save', bill)

  const [saved, sent, received] = [[0, -5, 0, 0, 0], [-5, -5, 5, 0, 0], [-5, -5, 0, 5, 5]]
  const steps = Object.entries({ 'send': sent, 'cancel/send': saved, 'sendAndReceive': received, 'inactive': saved })
  for (const [action, expected] of [...steps, ['send', sent], ['red', sent], ['receive', received], ['red', [0, 0, 0, 0, 0]]]) {
    await boss.get(`bill/dispatch/${action}`, [{ billId: bill.id }])
    expect(await change(), String(action)).toEqual(expected)
  }
})

async function countOf(header: Partial<StockTakingBill>) {
  const { billId: id } = await boss.get<StockTakingBill>('bill/inventory/create', {})
  const bill = { id, ...header }
  return { bill, read: () => boss.get<StockTakingBill>(`bill/inventory/detail/byid?id=${bill.id}`) }
}

it('a count gives one profit/loss bill, whose bearer owes his part, and goes back the way it came', async () => {
  const [{ bookQuantity }] = await rows('10', MAIN)
  const billDetail = [...await milk('bill/inventory', MAIN, bookQuantity - 14), ...await milk('bill/inventory', MAIN, 4)]
  const { bill, read } = await countOf({ warehouseId: MAIN, billDetail })
  await boss.get('bill/inventory/save?tradeActionKind=85', bill)
  await boss.get('bill/inventory/compare', [{ billId: bill.id }])
  const { billDetail: lines } = await boss.get<ProfitLossBill>(`bill/inventory/query/compare/result?billId=${bill.id}`)
  expect(lines).toMatchObject([{ quantity: -10, stockTakingQuantity: bookQuantity - 10, unitAmount: -20.8 }])

  const company = id('other company', '星城广告')
  const bearer = { ...financeOf([])[0], financeType: 1, financeAmount: 8, otherCompanyid: company }
  const booked = { id: '1', warehouseId: MAIN, dataSourceId: bill.id, billDetail: lines, gainLossFinance: financeOf(lines, [bearer]) }
  const save = (changes = {}) => boss.ask('bill/inventory/profit/loss/save', { ...booked, ...changes })
  expect(await save({ gainLossFinance: [...financeOf(lines), bearer] })).toMatchObject({ success: false })
  expect([await save(), await save(), await save({ id: '2' })]).toMatchObject([{ success: true }, { success: true }, { success: false }])

  for (const [action, billState, loss, owed] of [['active', 15, 10, 8], ['inactive', 14, 0, undefined], ['cancel', 9, 0, undefined]] as const) {
    await boss.get(`bill/inventory/profit/loss/${action}`, [{ billId: '1' }])
    const items = await boss.get<OffsetRow[]>('bill/fee/expense/query/offset/bill', { comegoId: company, offsetKind: 1 })
    expect(items.find(({ billId }) => billId === '1')?.offsetAbleAmount).toBe(owed)
    expect([await read(), ...await rows('10', MAIN)]).toMatchObject([{ billState }, { bookQuantity: bookQuantity - loss }])
  }
})

it('a whole warehouse loses what nobody has counted, but for what takes no part', async () => {
  const warehouseId = id('warehouse', '中转仓')
  const stocked = async () => (await rows('10', warehouseId, [])).filter(({ bookQuantity }) => bookQuantity)
  const before = await stocked()
  const takingNotBillDetail = [...await milk('bill/inventory', warehouseId, 0), { id: '2', goodsId: id('goods', '蜜语果汁', '250ml') }]
  const { bill, read } = await countOf({ warehouseId, isAll: 'true', takingNotBillDetail: takingNotBillDetail as StockLine[] })
  await boss.get('bill/inventory/quick/active', bill)
  expect(await stocked()).toEqual(before.filter(({ goodsId, goodsName }) => goodsId === MILK || goodsName.startsWith('蜜语果汁')))
  await boss.get(`bill/inventory/quick/cancel?gainLossId=${(await read()).gainLossId}`)
  expect(await stocked()).toEqual(before)
  expect(await read()).toMatchObject({ billState: 0 })
})
