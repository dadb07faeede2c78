import type { Bill, Line } from '@/api/bill'
import { expect, it, vi } from 'vitest'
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
