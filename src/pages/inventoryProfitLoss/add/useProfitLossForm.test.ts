import type { ProfitLossBill } from '@/api/profitLoss'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { ACTIONS } from '@/bills/core/actions'
import { press } from '@/bills/kinds/stock/buttons'
import { asLoaded } from '@/bills/kinds/stock/inProgress'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { startDraft } from '@/store/drafts'
import { fire } from '../../../../tests/support/page-hooks'
import { accepted, device, page, refused } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { profitLosses } from '../constants'
import { useProfitLossForm } from './useProfitLossForm'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

it('a bill that was begun on an earlier day is booked when it is finished, and is no work before something is entered', async () => {
  setActivePinia(createPinia())
  device.pages = [page('/pages/inventoryProfitLoss/add/add')]
  const begun = '2024-01-01 18:03:00'
  const bill = { id: '9', billCatId: 9, billState: 11, createTime: begun, businessTime: begun, billDetail: [] } as unknown as ProfitLossBill
  startDraft(profitLosses.key, asLoaded(profitLosses, bill))
  const { result } = withSetup(useProfitLossForm)
  await fire('onLoad', {})
  await fire('onShow')
  expect([result.bill!.businessTime, result.hasChanges()]).toEqual(['', false])
})

it.each([
  ['begun then', '2024-01-01 18:03:00'],
  ['of a day that somebody has chosen', '2024-01-01 09:00:00'],
  ['left for a second night', ''],
])('goods have moved since a bill was left: %s', async (_, businessTime) => {
  setActivePinia(createPinia())
  device.pages = [page('/pages/inventoryProfitLoss/add/add')]
  device.onRequest = () => accepted([{ id: '1', bookStockQtyAssist: '7瓶' }])
  const billDetail = [{ id: '1', goodsId: '1', unitQuantity: 1, bookStockQtyAssist: '9瓶' }]
  startDraft(profitLosses.key, { id: '9', billCatId: 9, billState: 11, createTime: '2024-01-01 18:03:00', businessTime, billDetail } as unknown as ProfitLossBill)
  const { result } = withSetup(useProfitLossForm)
  await fire('onLoad', {})
  await fire('onShow')
  await vi.waitFor(() => expect(result.bill!.billDetail[0].bookStockQtyAssist).toBe('7瓶'))
})

it('goods have moved since the page was left open overnight', async () => {
  setActivePinia(createPinia())
  device.pages = [page('/pages/inventoryProfitLoss/add/add')]
  device.onRequest = () => accepted([{ id: '1', bookStockQtyAssist: '7瓶' }])
  vi.useFakeTimers({ now: new Date('2024-01-01 18:05:00'), toFake: ['Date'] })
  const billDetail = [{ id: '1', goodsId: '1', unitQuantity: 1, bookStockQtyAssist: '9瓶' }]
  startDraft(profitLosses.key, { id: '9', billCatId: 9, billState: 11, createTime: '2024-01-01 18:03:00', billDetail } as unknown as ProfitLossBill)
  const { result } = withSetup(useProfitLossForm)
  await fire('onLoad', {})
  await fire('onShow')
  expect(result.bill!.billDetail[0].bookStockQtyAssist).toBe('9瓶')
  vi.setSystemTime(new Date('2024-01-02 08:00:00'))
  await fire('onShow')
  await vi.waitFor(() => expect(result.bill!.billDetail[0].bookStockQtyAssist).toBe('7瓶'))
  vi.useRealTimers()
})

it('who goes on after a warning about the save is still asked about the effect, also when its first answer was lost', async () => {
  setActivePinia(createPinia())
  device.pages = [page('/pages/inventoryProfitLoss/add/add')]
  const warning = refused('', { result: [{ handleMsg: '库存不足' }] })
  const calls: string[] = []
  device.onRequest = ({ url }) => {
    const [, call, ignores] = /(save|active)\?.*ignoreError=(\w+)/.exec(url) ?? []
    if (!call)
      return refused('单据不存在')
    calls.push(`${call} ${ignores}`)
    if (calls.length === 3)
      throw new Error('no network')
    return ignores === 'true' ? accepted({ billNo: 'YK1' }) : warning
  }
  const line = { id: '1', goodsId: '1', unitQuantity: 1, quantity: 1 }
  startDraft(profitLosses.key, { id: '9', billCatId: 9, billState: 11, warehouseId: '1', handledBy: '1', handledName: '王', departmentId: '1', departmentName: '仓库', billDetail: [line], tblActions: { tbAdd: [ACTIONS.ACTIVE.code] } } as unknown as ProfitLossBill)
  const { result } = withSetup(useProfitLossForm)
  await fire('onLoad', {})
  press(result.bar.main!)
  await vi.waitUntil(() => device.pages.length > 1)
  const message = takeMessage()
  uni.$emit('onConfirm')
  messageRead(message)
  await vi.waitFor(() => expect(calls).toEqual(['save false', 'save true', 'active false', 'active false']))
})
