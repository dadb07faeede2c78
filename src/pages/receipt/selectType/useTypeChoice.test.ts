import type { Address } from '@/composables/useListPage'
import { expect, it, vi } from 'vitest'
import { clearStorageAll, getFormModelStorage } from '@/bills/kinds/money/receipt/inProgress'
import { setSystemSetup } from '@/common/utils/auth'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useTypeChoice } from './useTypeChoice'

const { loads, shows } = vi.hoisted(() => ({ loads: [] as ((address: Address) => void)[], shows: [] as (() => void)[] }))
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: typeof loads[number]) => loads.push(load), onShow: (show: () => void) => shows.push(show), onHide() {}, onUnload() {}, onBackPress() {} }))

it('whoever comes back to the types once his receipt is saved begins another one', async () => {
  let created = 0
  device.onRequest = () => accepted({ id: String(++created) })
  setSystemSetup({ dictSetup: [{ dictCode: 'fin_receipt_payment_type', itemValue: '6', itemText: '收投入资本', status: 1 }] } as never)
  const { result: page } = withSetup(useTypeChoice)
  loads.splice(0).forEach(load => load({}))
  await vi.waitUntil(() => created)

  await page.choose(page.tiles[0])
  expect(getFormModelStorage().id).toBe('1')
  clearStorageAll()
  shows.forEach(show => show())
  await page.choose(page.tiles[0])
  expect(getFormModelStorage().id).toBe('2')
})
