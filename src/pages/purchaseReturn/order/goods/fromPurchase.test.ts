import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { accepted, device } from '../../../../../tests/support/uni'
import { fromPurchase } from './fromPurchase'

it('what went back when the goods came isn\'t offered to go back again', async () => {
  device.onRequest = () => accepted({ billDetail: [{ id: 'kept', quantity: 24 }, { id: 'gone', quantity: -2 }] })
  const offered = await fromPurchase().lines({} as Bill, { purchaseId: '9' })
  expect(offered.map(({ id }) => id)).toEqual(['kept'])
})
