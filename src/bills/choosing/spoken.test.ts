import type { Bill, SpokenLine } from '@/api/bill'
import { expect, it } from 'vitest'
import { soldLines } from '../kinds/selling/soldLines'
import { spokenLine } from './spoken'

const returned = { id: '1', goodsId: '2', unitConvert: 6, unitQuantity: -2, quantity: -12, originalPrice: 9, unitPrice: 9, saleAmount: -18, costPrice: 1 } as SpokenLine

it.each([[false, -1], [true, 1]])('takes a spoken return with its sign, unless all goods come back: %s', (isUnsigned, sign) => {
  const line = spokenLine(returned, {} as Bill, soldLines, { billCat: 'sale', place: 'foot', isUnsigned })
  expect(line).toMatchObject({ unitQuantity: 2 * sign, quantity: 12 * sign, saleAmount: 18 * sign, costAmount: 12 * sign })
})

it('a box without a price that is asked for costs what its bottles do', () => {
  const goodsDetail = {
    baseInfo: {},
    unitList: [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 6 }],
    priceList: [{ unitType: 0, pricetypeName: '批发价', price: 2 }, { unitType: 1, pricetypeName: '批发价', price: 0 }],
  }
  const said = { ...returned, goodsDetail, unitType: 1, unitQuantity: 2, originalPrice: 0, unitPrice: 0, priceSource: '批发价' } as SpokenLine
  expect(spokenLine(said, {} as Bill, soldLines, { billCat: 'sale', place: 'foot' }).saleAmount).toBe(24)
})
