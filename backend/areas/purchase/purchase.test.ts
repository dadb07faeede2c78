import type { BalanceAnswer, Bill, Line, LineStock } from '@/api/bill'
import type { OffsetRow } from '@/api/offsetBill'
import type { PurchaseOrder, PurchasePage } from '@/api/purchase'
import { beforeAll, describe, expect, it } from 'vitest'
import { createApp } from '../../app'
import { rounded, sumOf } from '../../kit/amounts'
import { idOf, newId } from '../../kit/make'
import { Client } from '../../testing/client'

const id = (kind: string, ...names: string[]) => idOf(kind, '东桥食品批发', ...names)
const supplierId = id('supplier', '湘江饮品有限公司')
const carrierId = id('other company', '顺路物流')
const MADE = '2031-01-02'

let client: Client
let order: PurchaseOrder

const page = (data: object) => ({ data, page: { current: 1, size: 500 } })
const readOrder = () => client.get<PurchaseOrder>(`bill/purchase/order/detail/byid?isChangePurchase=true&id=${order.id}`)
const openBills = (comegoId: string, offsetKind: number) => client.get<OffsetRow[]>('bill/fee/expense/query/offset/bill', { comegoId, offsetKind })
const act = (action: string, billId: string) => client.get(`bill/purchase/${action}`, [{ billId }])

beforeAll(async () => {
  client = await new Client(createApp()).logIn('王建国')
  order = (await client.get<PurchasePage>('bill/purchase/order/list/page', page({ keywords: '部分到货' }))).records[0] as PurchaseOrder
  order = await readOrder()
})

/** The forty boxes of milk of the order. */
async function milk(header: Partial<Bill> = {}, changes: Partial<Line> = {}): Promise<Bill> {
  const ordered = order.billDetail[1]
  return {
    ...await client.get<Bill>('bill/purchase/create', {}),
    ...{ supplierId, warehouseId: order.warehouseId, dataSourceType: 51, dataSourceId: order.id, payableAmount: Number(ordered.purchaseAmount) },
    billDetail: [{ ...ordered, id: newId(), busiOrderGoodsId: ordered.id, manufactureDate: MADE, ...changes }],
    ...header,
  }
}

async function standing() {
  const line = order.billDetail[1]
  const total = async (partyId: string, kind: number) => rounded(sumOf(await openBills(partyId, kind), ({ offsetAbleAmount }) => offsetAbleAmount))
  const batches = await client.get<{ manufactureDate: string }[]>('bill/purchase/goods/batch/query', line)
  return {
    stock: (await client.get<LineStock[]>('bill/purchase/goods/stock/query', [line]))[0].bookStockQty,
    hasBatch: batches.some(({ manufactureDate }) => manufactureDate === MADE),
    openLines: (await readOrder()).billDetail.length,
    debt: await total(supplierId, 2),
    rebates: await total(supplierId, 5),
    carrier: await total(carrierId, 3),
    prepaid: (await client.get<BalanceAnswer>('bill/purchase/query/advance/balance/lock/bill', { comegoId: supplierId })).prepaidBalance!,
  }
}

describe('a purchase', () => {
  it('moves stock, batches, the order and all debts by exactly itself, and its reversal moves them back', async () => {
    const before = await standing()
    const { recepayableId: supplierRebateId } = (await openBills(supplierId, 5)).find(({ offsetAbleAmount }) => offsetAbleAmount > 2)!
    const bill = await milk({
      billPayment: [{ paymentType: 2, paymentAmount: 100 }, { paymentType: 3, paymentAmount: 2, supplierRebateId }],
      freight: 30,
      billAssist: [{ assistType: 0, isOweMoney: true, amount: 30, otherCompanyId: carrierId }],
    })
    await client.get('bill/purchase/save?tradeActionKind=42', bill)
    expect(await standing()).toEqual({
      stock: before.stock + 960,
      hasBatch: true,
      openLines: before.openLines - 1,
      debt: rounded(before.debt + bill.payableAmount! - 102),
      rebates: rounded(before.rebates - 2),
      carrier: rounded(before.carrier + 30),
      prepaid: before.prepaid - 100,
    })

    await act('red', bill.id)
    expect(await standing()).toEqual(before)
  })

  it.each<[string, Partial<Bill>, Partial<Line>?]>([
    ['应付金额与商品合计不符', { payableAmount: 1 }],
    ['数量或金额不符', {}, { purchaseAmount: 1 }],
    ['缺少生产日期', {}, { manufactureDate: '' }],
    ['缺少以货抵返利金额', {}, { recordType: 2 }],
    ['超出应付金额', { billPayment: [{ paymentType: 2, paymentAmount: 40_000 }] }],
    ['预付款可用余额不足', { supplierId: id('supplier', '晨露乳业'), billPayment: [{ paymentType: 2, paymentAmount: 1 }] }],
    ['可冲抵余额不足', { billPayment: [{ paymentType: 3, paymentAmount: 1, supplierRebateId: idOf('open item', '东桥食品批发', carrierId, 1, 5) }] }],
    ['结算金额与应付金额不符', { freight: 30, billAssist: [{ assistType: 0, isOweMoney: true, amount: 20, otherCompanyId: carrierId }] }],
  ])('is refused: %s', async (reason, header, changes) => {
    expect((await client.ask('bill/purchase/save', await milk(header, changes))).message).toContain(reason)
  })

  it('shares no line with its order', async () => {
    expect((await client.ask('bill/purchase/save', await milk({}, { id: order.billDetail[1].id }))).message).toBe('商品明细编号重复')
  })

  it('spreads its fees over the lines to the cent, where the tenant wants that', async () => {
    const [{ id: billId }] = (await client.get<PurchasePage>('bill/purchase/list/page', page({ keywords: '四种付款' }))).records
    const bill = await client.get<Bill>(`bill/purchase/detail/byid?id=${billId}`)
    expect(sumOf(bill.billDetail, ({ freightAllocation }) => freightAllocation)).toBe(200)
    expect(sumOf(bill.billDetail, ({ unloadGoodsAllocation }) => unloadGoodsAllocation)).toBe(100)
    // The sample bill also passes the checks of a save.
    await client.get('bill/purchase/save', bill)
  })
})

it('a return needs a reason and the goods, and lessens the debt', async () => {
  const back = (changes: Partial<Line>) => milk({ billNo: '', dataSourceType: 25, warehouseId: order.warehouseId }, { manufactureDate: '', ...changes })
  expect((await client.ask('bill/purchase/return/save', await back({}))).message).toContain('缺少退货原因')

  const short = await back({ returnReason: '临期', warehouseId: id('warehouse', '样品间') })
  expect((await client.ask('bill/purchase/return/save?tradeActionKind=42', short)).result).toMatchObject([{ handleTitle: '库存不足', isBlockEx: true }])

  await client.get('bill/purchase/save?tradeActionKind=42', await milk())
  const before = await standing()
  const bill = await back({ returnReason: '临期' })
  await client.get('bill/purchase/return/save', bill)
  await act('active', bill.id)
  expect(await standing()).toMatchObject({ stock: before.stock - 960, debt: rounded(before.debt - bill.payableAmount!) })
})
