import type { Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { accepted, device } from '../../../tests/support/uni'
import { purchase } from '../kinds/purchase/trade'
import { refreshStockCostBatch, stockOf } from './stock'

it.each([
  ['by its line before its goods', [{ id: 'other', goodsId: 'tea', left: 1 }, { id: 'line', goodsId: 'tea', left: 2 }], 2],
  ['by its goods, under an id of the server', [{ id: 's1', goodsId: 'rice', left: 1 }, { id: 's2', goodsId: 'tea', left: 3 }], 3],
  ['not among that of other goods', [{ id: 's1', goodsId: 'rice', left: 1 }], undefined],
])('finds the stock of a line %s', (_, stocks, left) => {
  expect(stockOf({ id: 'line', goodsId: 'tea' }, stocks)?.left).toBe(left)
})

it('tells the stock of bought goods, whatever the answer about their batches is', async () => {
  device.onRequest = ({ url }) => accepted(url.includes('exception/batch') ? true : [{ id: 'line', bookStockQty: 5 }])
  const line = { id: 'line', goodsId: 'tea', isEnableExpiration: true } as Line
  await refreshStockCostBatch([line], purchase)
  expect(line).toMatchObject({ bookStockQty: 5 })
})
