import type { Bill, Line } from '@/api/bill'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { accepted, device } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { sale } from '../kinds/sale/trade'
import { useEdit } from './useEdit'

type Load = (query: Record<string, string>) => void

const loads = vi.hoisted(() => [] as Load[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: Load) => loads.push(load), onShow() {}, onHide() {}, onUnload() {}, onBackPress() {} }))

const goods = { id: '1', goodsId: '9', unitQuantity: 1, quantity: 1, saleAmount: 100.7 } as Line
const refused = { ...goods, id: '2', parentId1: '1', unitQuantity: -1, quantity: -1, saleAmount: -100.7 } as Line

it.each([
  ['are deleted', []],
  ['are refused', [goods, refused]],
])('what was let off goes with goods that %s, and comes back with them', async (_, lines) => {
  setActivePinia(createPinia())
  device.onRequest = ({ url }) => accepted(url.includes('detail/byid') ? { id: '7', billState: 0, eraseOddAmount: 0.7, billDetail: [goods] } as Partial<Bill> : {})
  const { result: page } = withSetup(() => useEdit(sale, { bar: () => ({ sub: [] }), menu: () => [] }))
  loads.splice(0).forEach(load => load({ billId: '7' }))
  await vi.waitUntil(() => page.state === 'ready')

  page.setLines(lines)
  await nextTick()
  expect(sale.amounts(page.bill).due).toBe(0)
  page.setLines([goods])
  await nextTick()
  expect(sale.amounts(page.bill).due).toBe(100)
})
