import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, it, vi } from 'vitest'
import { startDraft } from '@/store/drafts'
import { fire } from '../../../../tests/support/page-hooks'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { sale } from '../sale/trade'
import { fillAgreed, useSellingForm } from './form'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)
afterEach(() => vi.useRealTimers())

const begun = '2024-05-06 18:00:00'
const chosen = '2024-05-05 12:00:00'

it.each([
  ['of the day on which it is finished', begun, { businessTime: '', expectedDeliveryDate: '2024-05-07' }],
  ['that somebody has chosen', chosen, { businessTime: chosen, expectedDeliveryDate: '2024-05-06' }],
])('a sale whose goods page stood open overnight has the dates %s', async (_, businessTime, dates) => {
  setActivePinia(createPinia())
  device.onRequest = () => accepted({ id: '3', expectedDeliveryDate: '2024-05-07' })
  vi.useFakeTimers({ now: new Date('2024-05-07 08:00:00'), toFake: ['Date'] })
  startDraft(sale.names.keys.add, { id: '7', customerId: '3', createTime: begun, businessTime, expectedDeliveryDate: '2024-05-06', billDetail: [] } as unknown as Bill)

  const page = withSetup(() => useSellingForm(sale, { checks: {}, buttons: () => [] })).result!
  await fire('onShow')
  await page.prepare()
  expect(page.bill).toMatchObject(dates)
})

it('a sale whose last page stood open overnight keeps the day of delivery that was chosen there', async () => {
  setActivePinia(createPinia())
  device.onRequest = () => accepted({ id: '3' })
  vi.useFakeTimers({ now: new Date('2024-05-06 18:00:00'), toFake: ['Date'] })
  startDraft(sale.names.keys.add, { id: '7', customerId: '3', createTime: begun, businessTime: begun, billDetail: [] } as unknown as Bill)
  const page = withSetup(() => useSellingForm(sale, { checks: {}, buttons: () => [] })).result!
  await fire('onShow')
  page.change({ expectedDeliveryDate: '2024-05-06' })
  expect(page.bill.businessTime).toBe(begun)

  vi.setSystemTime(new Date('2024-05-07 08:00:00'))
  await fire('onShow')
  expect(page.bill).toMatchObject({ businessTime: '', expectedDeliveryDate: '2024-05-06' })
})

it.each([
  ['a customer without an address', [], { address: '', contacter: '张姐', phone: '13900000001' }],
  ['an address without a contact', [{ id: '1', address: '后门' }], { address: '后门', contacter: '张姐', phone: '13900000001' }],
  ['an address with a contact of its own', [{ id: '1', address: '仓库', contacter: '老王', phone: '0571-87654321' }], { address: '仓库', contacter: '老王', phone: '0571-87654321' }],
])('the driver knows whom to call: %s', (_, customerAddresss, expected) => {
  const bill = { billDetail: [] } as unknown as Bill
  fillAgreed(bill, { id: '3', contacter: '张姐', phone: '13900000001', customerAddresss } as unknown as Customer)
  expect(bill).toMatchObject(expected)
})

it('an order that names only an address leaves the contact to the customer', () => {
  const bill = { address: '后门', contacter: '', phone: '', billDetail: [] } as unknown as Bill
  fillAgreed(bill, { id: '3', contacter: '张姐', phone: '13900000001', customerAddresss: [{ id: '1', address: '后门' }] } as unknown as Customer)
  expect(bill).toMatchObject({ address: '后门', contacter: '张姐', phone: '13900000001' })
})
