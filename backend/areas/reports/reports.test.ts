import type { Figures } from '@/api/reportModel'
import { beforeAll, expect, it } from 'vitest'
import { createApp } from '../../app'
import { Client } from '../../testing/client'
import { saleOf } from '../../testing/sale'
import { money } from './figures'

const [TODAY, THIS_YEAR] = [{ dateRangeKind: 10 }, { dateRangeKind: 30 }]
const SALES = 'report.busi.sale.saling'
const FEES = 'report.income.expenditure.bsd.finance.income.expenditure'

let owner: Client
beforeAll(async () => {
  owner = await new Client(createApp()).logIn('王建国')
})

const ask = (code: string, condition: object, client = owner) => client.get<{ records: Figures[], aggregate: Figures }>('report/task/realtime', { code, condition })
const sum = (rows: Figures[], field: string) => money(rows, row => row[field] ?? 0)

it('a sale raises every report of sales by its amount, until it is reversed', async () => {
  const { client, due, save, act } = await saleOf()
  const figures = async () => [
    (await client.get<Figures>('dashboard/data/board', TODAY)).netSaleAmountAfter,
    (await client.get<Figures[]>('dashboard/sale/trend', { dateRangeKind: 51 })).at(-1)!.saleAmount,
    (await ask('report.databoart.saling', TODAY, client)).aggregate.amountNet,
    (await ask(`${SALES}.goods.aggr`, TODAY, client)).aggregate.netSaleAmount,
    (await ask(`${SALES}.rank.customer.aggr`, { ...TODAY, states: ['3'], sale: 1, saleReturn: 1 }, client)).aggregate.saleAmount,
    (await ask('report.repayment.employee', TODAY, client)).aggregate.saleAmount,
    (await ask('report.databoart.fin.receivable', TODAY, client)).aggregate.balanceAddDura,
    (await ask('report.operate.profit', TODAY, client)).records.find(row => row.incomeExpenditureName === '主营业务收入')!.currentAmount,
  ].map(Number)
  const returned = async () => (await ask(`${SALES}.goods.aggr`, TODAY, client)).aggregate.returnAmount
  const [before, returnedBefore] = [await figures(), await returned()]

  await save({}, true)
  await act('active', true)
  expect(await figures()).toEqual(before.map(amount => money([amount, due], part => part)))
  await act('red', true)
  expect(await figures()).toEqual(before)
  expect(await returned()).toBe(returnedBefore)
})

it('the profit rises by what a sale brings in less its cost, fees and odd amount included', async () => {
  const { client, bill, due, save, act } = await saleOf()
  const profit = async () => Number((await ask('report.operate.profit', TODAY, client)).records[0].currentAmount)
  const before = await profit()
  const receivableAmount = money([due, 15, -0.4], part => part)

  await save({ billAssist: [{ assistType: 3, costAmount: 15, incomeExpenditureCode: '532' }], eraseOddAmount: 0.4, receivableAmount }, true)
  await act('active', true)
  expect(await profit() - before).toBeCloseTo(receivableAmount - bill.billDetail[0].costAmount!, 2)
  await act('red', true)
  expect(await profit()).toBe(before)
})

it.each([
  ['goods', { goodsIds: 'goodsId' }],
  ['customer', { customerIds: 'customerId' }],
  ['salesman', { handledIds: 'employeeId' }],
  ['warehouse', { warehouseIds: 'warehouseId' }],
  ['brand', { brandIds: 'brandId' }],
  ['department', { deptIdList: 'departmentId' }],
  ['department', { deptIdList: 'departmentId' }, 3],
  ['customer.area', { customerAreaIds: 'customerAreaId' }],
  ['goods.kinds', { goodsKindsIds: 'goodsKindsId' }],
  ['goods.kinds', { goodsKindsIds: 'goodsKindsId' }, 4],
  ['special', { saleSpecialIds: 'saleSpecialCode' }],
  ['return.reason', { rejectedReasons: 'returnReason' }],
  ['salesman.goods', { handledIds: 'employeeId', goodsIds: 'goodsId' }],
  ['salesman.brand', { handledIds: 'employeeId', brandIds: 'brandId' }],
  ['salesman.special', { handledIds: 'employeeId', saleSpecialIds: 'saleSpecialCode' }],
])('by %s the rows add up to the total, and the lines of a row to the row', async (dimension: string, drillDown: object, treeLevel?: number) => {
  const { records } = await ask(`${SALES}.${dimension}.aggr`, { ...THIS_YEAR, treeLevel })
  const { aggregate: whole } = await ask('report.databoart.saling', THIS_YEAR)
  expect(sum(records, 'returnAmount')).toBe(whole.returnAmount)
  expect(sum(records, 'netSaleAmount')).toBe(dimension === 'return.reason' ? -Number(whole.returnAmount) : whole.amountNet)

  for (const row of treeLevel ? records : [records[0], records.at(-1)!]) {
    const ofRow = Object.fromEntries(Object.entries(drillDown).map(([filter, field]) => [filter, [row[field]]]))
    const { records: lines } = await ask(`${SALES}.detail`, { ...THIS_YEAR, ...ofRow })
    expect([sum(lines, 'saleAmount'), sum(lines, 'grossProfitAmount')]).toEqual([row.netSaleAmount, row.netGrossProfitAmount])
  }
})

it('a customer owes the same in his account, on his open bills and in the selector', async () => {
  const { records, aggregate } = await ask('report.current.query.balance.customer', { isNotViewBalanceZero: true })
  const regular = records.find(({ customerName }) => customerName === '好邻居便利店')!
  const { records: bills } = await ask('report.current.settlement.query.customer', { customerIds: [regular.customerId] })
  expect(sum(bills.filter(({ billCatId }) => billCatId !== 33), 'unsettledAmount')).toBe(regular.receivableBalance)
  expect(await owner.get(`customer/getone?id=${regular.customerId}`)).toMatchObject({ arrearsAmount: regular.offsetReceivableBalance })

  expect(records.some(({ isChainCustomers }) => isChainCustomers)).toBe(true)
  expect((await ask('report.databoart.fin.receivable', TODAY)).aggregate.balance).toBe(aggregate.receivableBalance)
  expect((await ask('report.repayment.employee', TODAY)).aggregate.receivableBalance).toBe(aggregate.receivableBalance)
})

it('fees are the same in their tree, their bills, their trend, the profit and the dashboard', async () => {
  const condition = { dateRangeKind: 56, incomeExpenditureCodes: ['1', '2', '3', '4'], treeLevel: 3 }
  const fees = (await ask(`${FEES}.aggr`, condition)).aggregate.expenditureAmount
  expect(fees).toBeGreaterThan(0)
  expect(sum((await ask(`${FEES}.detail`, condition)).records, 'expenditureAmount')).toBe(fees)
  expect(sum((await ask(`${FEES}.aggr.trend`, condition)).records, 'expenditureAmount')).toBe(fees)

  const { aggregate: { feeTotal, feeMainBusi } } = await ask('report.databoart.costprice', condition)
  const { records } = await ask('report.operate.profit', condition)
  expect(Number(feeTotal) - Number(feeMainBusi)).toBeCloseTo(Number(fees), 2)
  expect(records.find(({ dataKinds, rowDataType }) => dataKinds === 2 && rowDataType === 1)!.currentAmount).toBe(feeTotal)
})

it.each(['10', '20', '30', '40', '50'])('the groups of dimension %s count every warned customer', async (groupType) => {
  const code = 'report.fin.customer.analysis.purchase.frequency'
  const { records } = await ask(code, { isWarning: 1 })
  expect(records.length).toBeGreaterThan(0)
  expect((await ask(`${code}.group`, { isWarning: 1, groupType, areaLevel: 3 })).aggregate.customerCount).toBe(records.length)
})

it('a salesman sees the statistics, but no costs and not the lines behind them', async () => {
  const salesman = await new Client(createApp()).logIn('李晓明')
  const [row] = (await ask(`${SALES}.goods.aggr`, THIS_YEAR, salesman)).records
  const board = await salesman.get<Figures>('dashboard/data/board', TODAY)
  expect([row.netSaleAmount, board.netSaleAmountAfter]).not.toContain(undefined)
  expect(Object.keys({ ...row, ...board }).filter(field => /cost|profit/i.test(field))).toEqual([])
  await expect(ask(`${SALES}.detail`, THIS_YEAR, salesman)).rejects.toThrow('权限')
})
