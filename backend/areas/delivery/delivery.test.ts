import type { Bill, Line, LineStock } from '@/api/bill'
import type { CustomerBill, Delivery, DeliveryCustomer, DeliveryLine, DeliveryStats, ReturnRow } from '@/api/delivery'
import type { OwnerRefusal, PickingTask } from '@/api/picking'
import type { Figures } from '@/api/reportModel'
import { expect, it } from 'vitest'
import { createApp } from '../../app'
import { rounded, sumOf } from '../../kit/amounts'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'
import { saleOf } from '../../testing/sale'

const id = (kind: string, name: string) => idOf(kind, '东桥食品批发', name)
const CASH = { paymentType: 0, fundAccountId: id('fund account', '总部现金'), fundAccountName: '总部现金' }

async function trip(route: string, name = '沈磊') {
  const client = await new Client(createApp()).logIn(name)
  const billId = id('delivery', route)
  const lines = async () => (await client.get<Delivery>(`bill/delivery/detail/byid?id=${billId}`)).billDetail!
  return {
    client,
    billId,
    lines,
    first: await lines(),
    act: (action: string) => client.get(`bill/delivery/${action}?issync=1`, [{ billId }]),
    stats: () => client.get<DeliveryStats>(`bill/delivery/detail/stats?billId=${billId}`),
    billOf: (line: DeliveryLine) => client.get<Bill & { openAmount: number }>(`bill/sale/detail/byid?id=${line.saleSalingBillId}`),
    settle: (line: DeliveryLine, billPayment: object[], eraseOddAmount = 0) =>
      client.ask('bill/single/payment/settle', { billId, billDetailId: line.saleReconcileBillDetailId, billPayment, eraseOddAmount }),
  }
}

it('books a trip when it is finished, without what was not delivered, and takes all of it back', async () => {
  const { client, billId, first, act, settle, billOf } = await trip('雨花早班线')
  const [sold, missed, , old] = first
  const [tea] = (await billOf(sold)).billDetail
  const standing = async () => ({
    states: [(await billOf(sold)).billState, (await billOf(missed)).billState],
    owed: (await billOf(old)).openAmount,
    stock: (await client.get<LineStock[]>('bill/sale/goods/stock/query', [tea]))[0].bookStockQty,
  })
  const before = await standing()

  expect((await settle(old, [])).message).toContain('不是已出车状态')
  await act('departure')
  expect((await billOf(sold)).lockId).toBe(billId)
  expect((await settle(old, [{ ...CASH, paymentAmount: old.billAmount }], 1)).message).toBe('结算金额不能大于实结金额')
  // Sent twice, as after a lost answer: it counts once.
  await settle(old, [{ ...CASH, paymentAmount: 50 }], 0.2)
  await settle(old, [{ ...CASH, paymentAmount: 50 }], 0.2)
  await client.get('bill/single/payment/delivered', { billId, id: missed.saleReconcileBillDetailId, isNotDelivered: true })

  await act('finish')
  expect(await standing()).toEqual({ states: [3, 6], owed: rounded(before.owed - 50.2), stock: before.stock - Number(tea.quantity) })
  await act('unfinish')
  await act('undeparture')
  expect(await standing()).toEqual(before)
  expect((await billOf(sold)).lockId).toBeUndefined()
})

it.each(['岳麓早班线', '岳麓周末线'])('tells the same figures of %s wherever they are read', async (route) => {
  const { client, billId, first, stats } = await trip(route)
  const { oldReceivableAmount = 0, undeliveryAmount = 0, rejectionAmount = 0, billAmount, realAmount = 0, chargeAmount = 0, eraseOddAmount = 0, accountList } = await stats()
  const onCards = (field: keyof DeliveryLine) => rounded(sumOf(first.filter(line => !line.isNotDelivered), line => line[field] as number))

  expect([undeliveryAmount, rejectionAmount, chargeAmount, eraseOddAmount]).not.toContain(0)
  expect([rounded(oldReceivableAmount - undeliveryAmount - rejectionAmount), rounded(realAmount + chargeAmount + eraseOddAmount), onCards('billAmount')])
    .toEqual([billAmount, billAmount, billAmount])
  expect([rounded(sumOf(accountList, ({ paymentAmount }) => paymentAmount)), chargeAmount]).toEqual([onCards('finAccountAmount'), onCards('chargeAmount')])

  const { records } = await client.get<{ records: ReturnRow[] }>('report/task/realtime', { code: 'report.busi.sale.delivery.return.detail', condition: { billId } })
  expect(records.map(row => `${row.returnTypeName} ${row.goodsName} ${row.unitQuantityName}`))
    .toEqual(['拒收 春芽乌龙茶 -5瓶', '历史退货 银丝挂面 -2把', '未送 稻香湾香米 2件', '历史退货 麓下啤酒 -6罐'])
})

it('lets a driver who may approve nothing correct a bill, but not beyond what he has brought', async () => {
  const { client, billId, first, billOf, lines } = await trip('芙蓉午班线', '杨帆')
  const bill = await billOf(first[2])
  const [source] = bill.billDetail
  const refusing = (quantity: number) => {
    const amount = rounded(quantity * Number(source.unitPrice))
    const line: Line = { ...source, id: '1', parentId1: source.id, isReturn: true, quantity, unitQuantity: quantity, unitAmount: amount, saleAmount: amount, costAmount: -source.costAmount! }
    return { ...bill, lockId: billId, billDetail: [source, line], billPayment: [], receivableAmount: undefined }
  }
  expect((await client.ask('bill/single/payment/modify', refusing(-14))).message).toBe('退货数量不能超过源商品销售数量')
  await client.get('bill/single/payment/modify', refusing(-13))
  expect((await lines())[2]).toMatchObject({ billState: 6, billAmount: 0, isReturn: true })
  expect((await client.ask('bill/single/payment/sale/save', { ...refusing(-1), id: '2', billNo: '' })).message).toBe('您没有审核的权限')
})

it('keeps the money that was taken while somebody else had the bill open to correct it', async () => {
  const { client, billId, first: [line], billOf, settle, lines } = await trip('开福午班线')
  const { id, billDetail, billCatId } = await billOf(line)
  const correction = (paymentAmount: number) => ({ id, billCatId, billDetail, lockId: billId, billPayment: [{ ...CASH, paymentAmount }, { paymentType: 2, paymentAmount: rounded(line.billAmount! - paymentAmount) }] })
  // Money that was entered in a correction can be changed by the next correction.
  for (const cash of [20, 30])
    expect(await client.ask('bill/single/payment/modify', correction(cash))).toMatchObject({ success: true })
  await settle(line, [{ ...CASH, paymentAmount: line.billAmount }])
  expect((await client.ask('bill/single/payment/modify', correction(0))).message).toContain('已结算，请先取消结算再改单')
  expect((await lines())[0]).toMatchObject({ finAccountAmount: line.billAmount })
})

it('settles by customer only what is open, and leaves alone what the driver has taken in the morning', async () => {
  const { client, billId, first: [paid], settle, lines } = await trip('开福午班线')
  const { billAmount = 0 } = paid
  await settle(paid, [{ ...CASH, paymentAmount: 50 }, { paymentType: 2, paymentAmount: rounded(billAmount - 50) }])
  const listed = async () => (await client.get<{ list: DeliveryCustomer[] }>('bill/single/payment/customer/detail', { billId })).list
  const evening = await listed()
  const bills = await Promise.all(evening.map(({ customerId }) => client.get<CustomerBill[]>('bill/single/payment/list/bill', { billId, customerId })))
  expect(bills.flat()).not.toContainEqual(expect.objectContaining({ billNo: paid.billNo }))

  // The driver settles again in another way, as after a lost answer: only the last way counts.
  for (const [way, field] of [[{ paymentType: 2 }, 'chargeAmount'], [CASH, 'finAccountAmount'], [{ paymentType: 2 }, 'chargeAmount']] as const) {
    await client.get('bill/single/payment/confirmSettle', evening.map(customer => ({ ...customer, billId, ...way })))
    const now = await lines()
    expect(now.find(({ id }) => id === paid.id)).toMatchObject({ finAccountAmount: 50, chargeAmount: rounded(billAmount - 50) })
    const sum = sumOf(now.filter(({ billNo }) => bills.flat().some(bill => bill.billNo === billNo)), line => line[field])
    expect(rounded(sum)).toBe(rounded(sumOf(evening, ({ amount }) => amount)))
  }
  expect((await listed() ?? []).filter(({ amount }) => amount)).toEqual([])
})

it('gives tasks to one keeper only, all of them or none', async () => {
  const app = createApp()
  const [keeper, boss] = [await new Client(app).logIn('赵小兵'), await new Client(app).logIn('王建国')]
  const proposed = () => keeper.get<PickingTask[]>('bill/picking/grad/task', { data: {} })
  const take = (client: Client, name: string, tasks: PickingTask[]) =>
    client.ask<OwnerRefusal[]>('bill/picking/modify/task?forbidUpdate=true', tasks.map(task => ({ id: task.id, seizeOrdersBy: id('employee', name) })))
  const [first, second] = await proposed()

  await take(boss, '王建国', [first])
  expect((await take(keeper, '赵小兵', [first, second])).result).toMatchObject([{ id: first.id, seizeOrdersName: '王建国' }])
  expect((await proposed())[0].id).toBe(second.id)
  expect((await take(keeper, '无此人', [second])).result).toMatchObject([{ errorType: 1 }])
  const waiting = await boss.get<{ records: Bill[] }>('bill/sale/list/page', { data: { keywords: first.salingBillNo, pickingStates: [2] } })
  expect(waiting.records).toHaveLength(1)
})

it('holds an old debt that a driver has collected, and shows the money among the customer\'s payments once he is back', async () => {
  const { client, first, act, settle } = await trip('芙蓉午班线', '王建国')
  const old = first[3]
  const ask = async (code: string, condition: object) =>
    (await client.get<{ records: Figures[] }>('report/task/realtime', { code, condition })).records
  await settle(old, [{ ...CASH, paymentAmount: 50 }], 0.2)
  expect(await ask('report.current.settlement.query.customer', { customerIds: [old.customerId] }))
    .toContainEqual(expect.objectContaining({ billNo: old.billNo, lockAmount: 50.2 }))

  await act('finish')
  expect(await ask('report.current.view.finance.fund.account', { customerId: old.customerId }))
    .toContainEqual(expect.objectContaining({ billCatName: '配送单', receiptAmount: 50 }))
})

it('can\'t be taken back once a receipt has written off one of its sales', async () => {
  const { client, billId, first: [sold], act } = await trip('芙蓉午班线', '王建国')
  await act('finish')
  await client.get('bill/receipt/save?tradeActionKind=20', {
    receiptType: 0,
    customerId: sold.customerId,
    writeoffs: [{ recepayableId: sold.saleSalingBillId, writeoffAmount: 10 }],
    payments: { fundAccounts: [{ ...CASH, paymentAmount: 10 }] },
  })
  expect(JSON.stringify(await client.ask('bill/delivery/unfinish?issync=1', [{ billId }]))).toContain('已被收款单')
  expect(await client.get(`bill/delivery/getStateById?billId=${billId}`)).toBe(22)
})

it.each(['picking', 'approval'])('puts a picked sale on a car, and takes it off when its %s is undone', async (undone) => {
  const { client, bill, save, act, read } = await saleOf()
  const loading = async () => (await client.get<{ records?: Delivery[] }>('bill/delivery/list/page', { data: { keywords: bill.billNo } })).records ?? []
  await save({}, true)
  await act('approve', true)
  const [task] = await client.get<PickingTask[]>('bill/picking/grad/task', { data: { keywords: bill.billNo } })
  const owner = id('employee', '王建国')
  await client.get('bill/picking/modify/task', [{ id: task.id, seizeOrdersBy: owner }])
  await client.get('bill/picking/start/picking', [task.id])
  expect(await loading()).toEqual([])
  await client.get('bill/picking/reg', { billId: task.id, regInfo: [{ pickingBy: owner, pickingRate: 100 }] })
  expect(await loading()).toMatchObject([{ driverName: '沈磊' }])

  await (undone === 'picking' ? client.get('bill/picking/task/cancel', [{ billId: task.id }]) : act('unapprove'))
  expect(await loading()).toEqual([])
  expect((await read()).deliveryBillId).toBeUndefined()
})
