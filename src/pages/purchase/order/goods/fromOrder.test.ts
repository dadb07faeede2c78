import type { Bill } from '@/api/bill'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { purchase } from '@/bills/kinds/purchase/trade'
import { useTaking } from '@/bills/taking/useTaking'
import { startDraft } from '@/store/drafts'
import { fire } from '../../../../../tests/support/page-hooks'
import { accepted, device } from '../../../../../tests/support/uni'
import { withSetup } from '../../../../../tests/support/with-setup'
import { fromOrder } from './fromOrder'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../../tests/support/page-hooks')).pageHooks)

it('the odd amount of an order goes with the first of its goods, also after they are on the bill', async () => {
  setActivePinia(createPinia())
  const line = { unitConvert: 1, unitQuantity: 2, quantity: 2, notArrivalQuantity: 2, unitPrice: 5, unitAmount: 10 }
  const order = { id: '9', eraseOddAmount: 0.5, billDetail: [{ ...line, id: 'a' }, { ...line, id: 'b' }] }
  device.onRequest = ({ url }) => accepted(url.includes('order/detail') ? order : ['1', '2', '3', '4'])
  const { bill } = startDraft(purchase.names.keys.add, { id: '7', billDetail: [] } as unknown as Bill)
  const page = withSetup(() => useTaking(purchase, fromOrder())).result!
  await fire('onLoad', { orderId: '9' })
  await vi.waitFor(() => expect(page.state).toBe('ready'))

  page.tickAll()
  await page.confirm()
  const lines = bill.billDetail
  const odd: unknown[] = [bill.eraseOddAmount]
  for (const left of [lines.slice(1), lines]) {
    bill.billDetail = left
    await nextTick()
    odd.push(bill.eraseOddAmount)
  }
  expect(odd).toEqual([0.5, 0, 0.5])
})
