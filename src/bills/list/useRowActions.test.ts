import type { Handled } from '@/api/bill'
import { expect, it, vi } from 'vitest'
import { device } from '../../../tests/support/uni'
import { ACTIONS } from '../core/actions'
import { rowAct } from './useRowActions'

it.each<[unknown, string[]]>([
  [{ handles: [{ handleMsg: '已提交' }] }, ['已提交']],
  [true, []],
  [null, []],
])('the list is loaded anew after an action that is answered by %j', async (answer, remarks) => {
  const reload = vi.fn()
  const button = rowAct(ACTIONS.ACTIVE, { doAction: async () => answer as Handled, read: async () => null })
  await button.run({ bill: { id: '7' }, write: async ({ send, done }) => done?.(await send(false)), open: async () => {}, reload })
  expect(reload).toHaveBeenCalledOnce()
  expect(device.toasts).toEqual(remarks)
})
