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

const returned = { ...goods, id: '3', unitQuantity: -1, quantity: -1, saleAmount: -20 } as Line
const stored = { id: '7', billState: 0, eraseOddAmount: 0.7, billDetail: [goods] } as Bill

async function edit() {
  setActivePinia(createPinia())
  device.onRequest = ({ url }) => accepted(url.includes('detail/byid') ? stored : {})
  const { result: page } = withSetup(() => useEdit(sale, { bar: () => ({ sub: [] }), menu: () => [] }))
  loads.splice(0).forEach(load => load({ billId: '7' }))
  await vi.waitUntil(() => page.state === 'ready')

  async function dueWith(lines: Line[]) {
    page.setLines(lines)
    await nextTick()
    return sale.amounts(page.bill).due
  }
  return { page, dueWith }
}

it.each([
  ['are deleted', [], 0],
  ['are refused', [goods, refused], 0],
  ['are deleted while others are returned', [returned], -20],
])('what was let off goes with goods that %s, and comes back with them unless the user has said otherwise', async (_, lines, due) => {
  const { page, dueWith } = await edit()
  expect(await dueWith(lines)).toBe(due)
  expect(await dueWith([goods])).toBe(100)
  await dueWith(lines)
  page.letOff(0)
  expect(await dueWith([goods])).toBe(100.7)
})

it('a bill that takes the place of a refund keeps what was let off of it', async () => {
  const { page, dueWith } = await edit()
  await dueWith([returned])
  page.take({ ...stored })
  await nextTick()
  expect(sale.amounts(page.bill).due).toBe(100)
})
