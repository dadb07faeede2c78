import type { Line } from './bill'
import { expect, it, vi } from 'vitest'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { billApi } from './bill'

vi.mock('@/common/utils/request', () => ({ request: vi.fn() }))

const { doAction, save } = billApi(CATS.SALE)

it('saves each line once, numbered in order', () => {
  const line = (id: string, remarks = '') => ({ id, remarks }) as Line
  save({ billDetail: [line('a'), line('b', 'first'), line('b', 'second'), line('c')] }, 50, true)
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({
    url: '/bill/sale/save?tradeActionKind=50&ignoreError=true',
    data: { billDetail: [{ id: 'a', remarks: '', sortValue: 1 }, { id: 'b', remarks: 'first', sortValue: 2 }, { id: 'c', remarks: '', sortValue: 3 }] },
  }))
})

it.each(['approve', '/approve'])('finds the action %s', (action) => {
  doAction([], action)
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ url: '/bill/sale/approve?issync=1&ignoreError=false' }))
})
