import type { Bill, Line } from '@/api/bill'
import type { SystemSetup } from '@/common/types'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { setSystemSetup } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { accepted, device } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { editingOf } from '../kinds/buying/line/editing'
import { purchaseReturn } from '../kinds/purchaseReturn/trade'
import { useLineEditor } from './useLineEditor'

type Load = (query: Record<string, string>) => void

const loads = vi.hoisted(() => [] as Load[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: Load) => loads.push(load), onShow() {}, onHide() {}, onUnload() {}, onBackPress() {} }))

const goods = { id: '1', goodsId: '9', unitConvert: 1, unitQuantity: 2, quantity: 2, originalPrice: 5, discountRate: 100, unitPrice: 5, unitAmount: 10, originalAmount: 10 } as Line

it.each<[string, Line, string[]]>([
  ['the usual reason that it shows for a line without one', { ...goods, gift: { ...goods, id: '2', parentId: '1' } }, ['临期', '临期']],
  ['a line as it was, with its own reason', { ...goods, returnReason: '破损' }, ['破损']],
])('hands back %s', async (_, opened, reasons) => {
  setActivePinia(createPinia())
  setSystemSetup({ busiSetup: { purchaseReturnReason: '临期' } } as SystemSetup)
  device.onRequest = () => accepted([])
  const { names } = purchaseReturn
  storage.set(names.keys.data, { id: '7', supplierId: '3', billDetail: [opened] } as Partial<Bill>)
  storage.set(names.line.key, opened)
  const answers: Line[][] = []
  uni.$on(names.line.event, (lines: Line[]) => answers.push(lines))

  const { result } = withSetup(() => useLineEditor(purchaseReturn, editingOf(purchaseReturn, () => ({ negative: false, gift: false }))))
  loads.splice(0).forEach(load => load({ isEdit: 'true' }))
  await result.confirm()
  expect(answers.flat().map(({ returnReason }) => returnReason)).toEqual(reasons)
})
