import type { Bill } from '@/api/bill'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { fire } from '../../../../../tests/support/page-hooks'
import { accepted, device } from '../../../../../tests/support/uni'
import { withSetup } from '../../../../../tests/support/with-setup'
import { purchase } from '../../purchase/trade'
import { useBuyingEdit } from './useBuyingEdit'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../../tests/support/page-hooks')).pageHooks)

it('bottles stay bottles when the stock is told as it was asked for, by the box', async () => {
  setActivePinia(createPinia())
  const line = { id: 'a', goodsId: 'tea', warehouseId: 'main', unitType: 0, unitConvert: 1, unitQuantity: 480, quantity: 480 }
  device.onRequest = ({ url, data }) => {
    if (url.includes('detail/byid'))
      return accepted({ id: '7', billState: 0, warehouseId: 'main', billDetail: [line] })
    return accepted(url.includes('query') ? (data as object[]).map(asked => ({ ...asked, bookStockQty: 5, costPrice: 2 })) : {})
  }
  const { page } = withSetup(() => useBuyingEdit(purchase)).result
  await fire('onLoad', { billId: '7' })
  await vi.waitFor(() => expect(page.bill.billDetail).toMatchObject([{ bookStockQty: 5, costAmount: 960 }]))
  const sent: Partial<Bill> = purchase.body(page.bill)
  expect(sent.billDetail).toMatchObject([{ unitType: 0, quantity: 480 }])
})
