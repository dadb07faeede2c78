import type { Bill, SpokenLine } from '@/api/bill'
import { expect, it } from 'vitest'
import { soldLines } from '../kinds/selling/soldLines'
import { spokenLine } from './spoken'

const returned = { id: '1', goodsId: '2', unitConvert: 6, unitQuantity: -2, quantity: -12, originalPrice: 9, unitPrice: 9, saleAmount: -18, costPrice: 1 } as SpokenLine

it.each([[false, -1], [true, 1]])('takes a spoken return with its sign, unless all goods come back: %s', (isUnsigned, sign) => {
  const line = spokenLine(returned, {} as Bill, soldLines, { billCat: 'sale', place: 'foot', isUnsigned })
  expect(line).toMatchObject({ unitQuantity: 2 * sign, quantity: 12 * sign, saleAmount: 18 * sign, costAmount: 12 * sign })
})
