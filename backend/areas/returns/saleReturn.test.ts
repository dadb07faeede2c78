import type { StoredBill } from '../../bills/billType'
import type { Page } from '../../kit/records'
import type { Bill, Line, PaymentLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { expect, it } from 'vitest'
import { returnAmounts } from '../../../src/bills/kinds/saleReturn/sums'
import { createApp } from '../../app'
import { times } from '../../kit/amounts'
import { idOf } from '../../kit/make'
import { Client } from '../../testing/client'
import { saleOf } from '../../testing/sale'

/** Ten bottles are sold and in effect. */
async function sold() {
  const sale = await saleOf({ quantity: 10, line: { unitType: 0 } })
  await sale.save({}, true)
  await sale.act('approve', true)
  expect((await sale.act('active', true)).success).toBe(true)
  const { client, bill: { id: saleId, customerId, billDetail: [line] } } = sale

  async function giveBack(quantity: number, changes: Partial<Line> = {}, header: Partial<Bill> = {}) {
    const created = await client.get<Bill>('bill/sale/return/create', {})
    const amount = times(2, line.unitPrice, quantity)
    const figures = { unitQuantity: quantity, quantity, unitAmount: amount, saleAmount: amount }
    const billDetail = [{ ...line, ...figures, id: created.id, billRelationId: saleId, busiOrderGoodsId: line.id, returnReason: '滞销', ...changes }]
    const saved = await client.ask('bill/sale/return/save?tradeActionKind=50&ignoreError=true', { ...created, customerId, billDetail, receivableAmount: amount, ...header })
    return { amount, saved, act: (action: string) => sale.act(action, true, { billId: created.id }) }
  }

  async function standing() {
    const { arrearsAmount = 0, commonAdvanceReceiptsBalance = 0 } = await client.get<Customer>(`customer/getone?id=${customerId}`)
    return { returned: (await sale.read()).billDetail[0].returnedQuantity, stock: await sale.stock(), debt: arrearsAmount, advance: commonAdvanceReceiptsBalance }
  }

  return { giveBack, standing, price: Number(line.unitPrice) }
}

it.each([['red', 2], ['inactive', 5]])('a return moves stock, money and its sale, and %s undoes it all', async (undo, paymentType) => {
  const { giveBack, standing, price } = await sold()
  const before = await standing()
  const billPayment: PaymentLine[] = [{ paymentType, paymentAmount: times(2, price, 4) }]
  const { amount, act } = await giveBack(4, {}, { billPayment })
  expect(await standing()).toEqual(before)

  await act('active')
  expect(await standing()).toEqual({
    returned: 4,
    stock: before.stock + 4,
    debt: expect.closeTo(before.debt - amount),
    advance: expect.closeTo(before.advance + (paymentType === 5 ? amount : 0)),
  })

  await act(undo)
  expect(await standing()).toEqual(before)
})

it.each<[number, Partial<Line>, Partial<Bill>, string]>([
  [11, {}, {}, '超过可退货数量'],
  [1, { returnReason: '' }, {}, '退货原因不能为空'],
  [1, { isEnableExpiration: true }, {}, '生产日期不能为空'],
  [1, { saleAmount: 1000 }, {}, '数量或金额不符'],
  [1, {}, { customerId: idOf('customer', '东桥食品批发', '江边烧烤') }, '不是销售给该客户的商品'],
])('refuses %i with %o on %o', async (quantity, line, header, text) => {
  const { giveBack } = await sold()
  expect((await giveBack(quantity, line, header)).saved).toMatchObject({ success: false, message: expect.stringContaining(text) })
})

it('of two returns that are too much together, only the first takes effect', async () => {
  const { giveBack, standing } = await sold()
  const [first, second] = [await giveBack(6), await giveBack(6)]
  expect([(await first.act('active')).success, (await second.act('active')).success]).toEqual([true, false])
  expect((await standing()).returned).toBe(6)
})

it('goods that were paid beforehand go back to their order, and no debt changes', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const { records: [{ id, saleBookingId, customerId }] } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { data: { keywords: '订货会的货退回订单' }, page: {} })
  const standing = async () => [
    (await boss.get<StoredBill & { billDetail: { shippableQuantity: number }[] }>(`bill/sale/order/detail/byid?id=${saleBookingId}`)).billDetail[0].shippableQuantity,
    (await boss.get<Customer>(`customer/getone?id=${customerId}`)).arrearsAmount,
  ]
  const [, debt] = await standing()
  await boss.get('bill/sale/active?ignoreError=true', [{ billId: id }])
  expect(await standing()).toEqual([2, debt])
})

it('the list tells each sample below zero what its pages tell above, and the open ones can take effect', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const { records } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { data: { onlyReturn: true, billCatIds: [6] }, page: { size: 99 } })
  expect(new Set(records.map(({ billState }) => billState))).toEqual(new Set([0, 3, 4, 5, 6, 10]))
  for (const { id, billState, remarks, saleAmount = 0, feeAmount = 0, eraseOddAmount, receivableAmount = 0, lockId } of records) {
    const { due } = returnAmounts(await boss.get<Bill>(`bill/sale/return/detail/byid?id=${id}`))
    expect([saleAmount + feeAmount - Number(eraseOddAmount), receivableAmount], remarks).toEqual([expect.closeTo(-due), expect.closeTo(-due)])
    if ([0, 6].includes(billState) && !lockId)
      await boss.get('bill/sale/active?ignoreError=true', [{ billId: id }])
  }
})
