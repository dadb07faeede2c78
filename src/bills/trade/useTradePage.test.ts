import type { Bill, Line } from '@/api/bill'
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { giveAnswer } from '@/composables/useHandOver'
import { accepted, device } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { sale } from '../kinds/sale/trade'
import { useTradePage } from './useTradePage'

vi.mock('@dcloudio/uni-app', () => ({ onLoad() {}, onShow() {}, onHide() {}, onUnload() {}, onBackPress() {} }))

it.each([
  ['goes with the sold goods, and makes no refund larger', -20, -20],
  ['goes with the last sold goods of an even exchange', -100.7, -100.7],
  ['stays while there is something left to pay', 50, 49.3],
])('what was let off of a new bill %s', (_, saleAmount, due) => {
  const left = { id: '2', saleAmount } as Line
  const bill = { eraseOddAmount: 0.7, billDetail: [{ id: '1', saleAmount: 100.7 }, left] } as Bill
  const { result: page } = withSetup(() => useTradePage(sale, { bill: () => bill, way: { leave() {} } }))
  page.setLines([left])
  expect(sale.amounts(bill).due).toBe(due)
})

it('goods that waited for a bill while it got another warehouse are taken from there, at its costs', async () => {
  device.onRequest = ({ url }) => accepted(url.includes('cost') ? [{ id: '2', costPrice: 5 }] : [])
  const bill = reactive({ id: '7', warehouseId: 'shop', billDetail: [{ id: '1', warehouseId: 'shop' }] }) as unknown as Bill
  const { result: page } = withSetup(() => useTradePage(sale, { bill: () => bill, way: { leave: way => way() } }))
  page.addGoods()
  giveAnswer(sale.names.goods, [{ id: '2', warehouseId: 'depot', costPrice: 4 } as Line])
  expect(bill.billDetail[1].warehouseId).toBe('shop')
  await vi.waitUntil(() => bill.billDetail[1].costPrice === 5)
})
