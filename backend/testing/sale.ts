import type { TenantName } from '../system/tenants'
import type { Bill, Line, LineStock, PaymentLine } from '@/api/bill'
import { createApp } from '../app'
import { idOf } from '../kit/make'
import { Client } from './client'

interface Wishes {
  name?: string
  tenant?: TenantName
  customer?: string
  /** In cases. */
  quantity?: number
  line?: Partial<Line>
}

/** For tests: a manager with one line of juice for a customer, ready to be saved. */
export async function saleOf({ name = '王建国', tenant = '东桥食品批发', customer = '阳光超市', quantity = 2, line = {} }: Wishes = {}) {
  const id = (...names: string[]) => idOf(names[0], tenant, ...names.slice(1))
  const client = await new Client(createApp()).logIn(name, tenant)
  const customerId = id('customer', customer)
  const wanted = { id: '1', goodsId: id('goods', '100%橙汁', '1L'), warehouseId: id('warehouse', '主仓库'), unitType: 1, unitQuantity: quantity, ...line }
  const billDetail = await client.get<Line[]>('bill/sale/goods/auto/complete', { billCatId: 5, comegoId: customerId, goodsInfo: [wanted] })
  const created = await client.get<Bill>('bill/sale/create', {})
  const due = Number(billDetail[0].saleAmount)
  const bill = { ...created, customerId, billDetail, receivableAmount: due }
  return {
    client,
    bill,
    due,
    /** Some payments, and a debt line for what they leave open. */
    paidBy: (...payments: PaymentLine[]) => {
      const rest = due - payments.reduce((sum, { paymentAmount }) => sum + Number(paymentAmount), 0)
      return [...payments, { paymentType: 2, paymentAmount: Number(rest.toFixed(2)), accountingPeriodDays: 30 }]
    },
    save: (changes: Partial<Bill> = {}, ignoreError = false, kind = 20) =>
      client.ask<Bill>(`bill/sale/save?tradeActionKind=${kind}&ignoreError=${ignoreError}`, { ...bill, ...changes }),
    act: (action: string, ignoreError = false, changes: object = {}) =>
      client.ask<{ handles: { handleFlag: boolean }[] }>(`bill/sale/${action}?issync=1&ignoreError=${ignoreError}`, [{ billId: created.id, ...changes }]),
    read: (billId = created.id) => client.get<Bill>(`bill/sale/detail/byid?id=${billId}`),
    stock: async () => (await client.get<LineStock[]>('bill/sale/goods/stock/query', [wanted]))[0].bookStockQty,
  }
}
