import type { Bill } from '@/api/bill'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, it, vi } from 'vitest'
import { startDraft } from '@/store/drafts'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { purchase, wholePurchase } from '../purchase/trade'
import { useBuyingForm } from './form'

vi.mock('@dcloudio/uni-app', () => ({ onLoad() {}, onShow() {}, onHide() {}, onUnload() {}, onBackPress() {} }))
afterEach(() => vi.useRealTimers())

/** Opens the header at that hour. */
function openAt(hour: string) {
  vi.setSystemTime(`2024-05-06 ${hour}:00`)
  return withSetup(() => useBuyingForm(purchase, { buttons: () => [], body: bill => bill })).result!
}

it('keeps the times that were chosen for a new purchase, and fills in the others anew', () => {
  setActivePinia(createPinia())
  device.onRequest = () => accepted({})
  vi.useFakeTimers()
  startDraft(purchase.names.keys.add, { id: '7', supplierId: '3', businessTime: '2024-05-06 07:59:00', billDetail: [] } as unknown as Bill)

  expect(openAt('08:00').bill).toMatchObject({ businessTime: '', receiverTime: '2024-05-06 08:00:00' })
  const page = openAt('09:00')
  expect(page.bill.receiverTime).toBe('2024-05-06 09:00:00')
  page.change({ businessTime: '2024-05-01 10:00:00', receiverTime: '2024-05-02 10:00:00' })
  expect(openAt('10:00').bill).toMatchObject({ businessTime: '2024-05-01 10:00:00', receiverTime: '2024-05-02 10:00:00' })
  expect(wholePurchase(page.bill, 0)).not.toHaveProperty('filledInAt')
})
