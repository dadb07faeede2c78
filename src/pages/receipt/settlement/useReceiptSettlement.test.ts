import type { Address } from '@/composables/useListPage'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { clearStorageAll, getFormModelStorage, mergeFormModelStorage, replaceForm } from '@/bills/kinds/money/receipt/inProgress'
import { withSetup } from '../../../../tests/support/with-setup'
import { TILES } from './form'
import { useReceiptSettlement } from './useReceiptSettlement'

const loads = vi.hoisted(() => [] as ((address: Address) => void)[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: typeof loads[number]) => loads.push(load), onShow() {}, onUnload() {}, onBackPress() {} }))

function open() {
  const { result, unmount } = withSetup(useReceiptSettlement)
  loads.splice(0).forEach(load => load({}))
  return { page: result, kill: unmount }
}

it.each([
  [1292.6, { paymentAmount: 1292.6 }, 1292.6],
  [532.6, undefined, undefined],
])('a receipt that was paid and now comes to %d is paid by %o', async (due, line, paid) => {
  clearStorageAll()
  replaceForm({ id: '1', receiptType: '0', customerId: 'A', customerName: '甲', receivableAmount: 1292.6 })
  const before = open()
  before.page.paySingle([{ paymentType: 0, paymentAmount: 1292.6 }], TILES[0])
  await nextTick()
  before.kill()

  mergeFormModelStorage({ receivableAmount: due })
  const { page } = open()
  expect(page.single?.line).toEqual(line && expect.objectContaining(line))
  expect(getFormModelStorage().receiptAmount).toBe(paid)
})
