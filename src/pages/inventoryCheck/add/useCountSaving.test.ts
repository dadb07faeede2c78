import type { StockTakingBill } from '@/api/stockTaking'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { ACTIONS } from '@/bills/core/actions'
import { press } from '@/bills/kinds/stock/buttons'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { fire } from '../../../../tests/support/page-hooks'
import { accepted, device, page, refused } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useCount } from '../useCount'
import { useCountForm } from './useCountForm'
import { useCountSaving } from './useCountSaving'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const line = { id: '1', goodsId: '1', unitType: 3, unitQuantity: 12, quantity: 12 }
const tblActions = { tbEdit: [ACTIONS.UPDATE.code, ACTIONS.PROFITLOSS_COMPARE.code] }
const stored = { id: '9', billCatId: 15, billState: 0, warehouseId: '1', compareType: 0, handledBy: '1', departmentId: '1', businessTime: '2026-01-05 08:00:00', billDetail: [line], tblActions } as unknown as StockTakingBill

it('a count whose comparison is refused is saved: nobody is asked whether he gives it up', async () => {
  setActivePinia(createPinia())
  device.pages = ['/pages/inventoryCheck/list/index', '/pages/inventoryCheck/add/index'].map(page)
  device.onRequest = ({ url }) => url.includes('/compare') ? refused('仓库正在调拨') : accepted(url.includes('gen/id') ? ['8'] : stored)
  const { result: { working, form, bar } } = withSetup(() => {
    const working = useCount()
    const form = useCountForm(working)
    return { working, form, bar: useCountSaving(working, form, { areTaken: async () => true, hasMore: () => false }) }
  })
  await fire('onLoad', { id: '9' })
  await vi.waitUntil(() => working.lines.value.length)
  working.put([{ ...working.lines.value[0], unitQuantity: 77, quantity: 77 }])
  press([bar.value.main!, ...bar.value.sub].find(({ text }) => text === ACTIONS.PROFITLOSS_COMPARE.text)!)
  await vi.waitUntil(() => device.pages.length > 2)
  messageRead(takeMessage())
  device.pages.pop()
  form.back()
  await vi.waitFor(() => expect(device.pages.map(({ route }) => route)).toEqual(['pages/inventoryCheck/list/index']))
})
