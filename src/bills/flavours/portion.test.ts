import type { Amount } from './portion'
import type { Bill, OfferedGoods } from '@/api/bill'
import { expect, it } from 'vitest'
import { soldLines } from '../kinds/selling/soldLines'
import { countGifts, divide, emptyTotal, linesOf, portionOf, textOf } from './portion'

const unitList = [
  { unitType: 0, unitName: '瓶', convertRelation: 1, barcode: 'bottle' },
  { unitType: 1, unitName: '箱', convertRelation: 24, barcode: 'box' },
] as const

/** A bottle at 2.5 less 10 %; a whole box has a price of its own. */
function flavour(place: number, isPackingRation = false, discountRate = 90): OfferedGoods {
  return {
    id: `line-${place}`,
    goodsId: `goods-${place}`,
    goodsDetail: {
      baseInfo: { isPackingRation },
      unitList: [...unitList],
      priceList: [{ unitType: 1, pricetypeName: '批发价', price: 50 }],
    },
    unitType: 0,
    unitConvert: 1,
    priceSource: '批发价',
    originalPrice: 2.5,
    discountRate,
    unitPrice: 2.5 * discountRate / 100,
    unitQuantity: '',
    quantity: '',
    unitAssist: '',
    availableStockQtyAssist: '',
  }
}

function offered(count: number, ...more: [isPackingRation?: boolean, discountRate?: number]) {
  return Array.from({ length: count }, (_, place) => portionOf(flavour(place, ...more), {}, soldLines))
}

function written({ unitQuantity, unit }: Amount): string {
  return unitQuantity === '' ? '' : `${unitQuantity}${unit.unitName}`
}

it.each<[string, { count: number, places: number[], sold?: number, gift?: number, byMeasure?: boolean }, string[], string[]]>([
  ['what is left over goes to the last flavour in the list', { count: 12, places: [11, 2, 10], sold: 10 }, ['3瓶', '3瓶', '4瓶'], ['', '', '']],
  ['full boxes are shown as boxes', { count: 2, places: [0, 1], sold: 48, gift: 3 }, ['1箱', '1箱'], ['1瓶', '2瓶']],
  ['a box and a half stays in bottles', { count: 2, places: [0, 1], sold: 72 }, ['36瓶', '36瓶'], ['', '']],
  ['gifts alone', { count: 3, places: [2, 0], gift: 24 }, ['', ''], ['12瓶', '12瓶']],
  ['less than one each', { count: 3, places: [0, 1, 2], sold: 2 }, ['', '', '2瓶'], ['', '', '']],
  ['goods sold by measure', { count: 3, places: [0, 1, 2], sold: 10, byMeasure: true }, ['3.333瓶', '3.333瓶', '3.334瓶'], ['', '', '']],
])('divides a total: %s', (_, { count, places, sold = '', gift = '', byMeasure }, soldEach, giftEach) => {
  const flavours = offered(count, byMeasure)
  // Quantities that were typed before: `divide` has to clear them, also for flavours that get no share.
  flavours.forEach(({ sold }) => Object.assign(sold, { unitQuantity: 7, quantity: 7 }))
  const total = emptyTotal(flavours[0])
  total.sold.quantity = sold
  total.gift.quantity = gift

  const divided = divide(total, flavours, places)
  const ticked = [...places].sort((a, b) => a - b)
  expect(ticked.map(place => written(divided[place].sold))).toEqual(soldEach)
  expect(ticked.map(place => written(divided[place].gift))).toEqual(giftEach)
  expect(divided.filter((_, place) => !places.includes(place)).map(({ sold }) => sold.quantity).join('')).toBe('')
  expect(textOf(divided)).toBe(textOf([total]))
})

it.each([[90, 54, 2.25], [0, 0, 0]])('keeps the price of a bottle for a divided box and its gift, at a rate of %d %%', (rate, perBox, perBottle) => {
  const flavours = offered(2, false, rate)
  const total = emptyTotal(flavours[0])
  total.sold.quantity = 48
  total.gift.quantity = 1
  const divided = divide(total, flavours, [0, 1])

  expect(countGifts(divided)).toBe(1)
  const lines = linesOf(divided, ['gift-id'], { warehouseId: 'depot' } as Bill, soldLines)
  const box = { unitName: '箱', unitQuantity: 1, quantity: 24, barcode: 'box', originalPrice: 60, originalAmount: 60, unitPrice: perBox, saleAmount: perBox }
  expect(lines).toMatchObject([
    { id: 'line-0', warehouseId: 'depot', ...box },
    { id: 'line-1', ...box },
    { id: 'gift-id', parentId: 'line-1', goodsId: 'goods-1', isGift: true, unitName: '瓶', unitQuantity: 1, originalPrice: 2.5, unitPrice: perBottle, saleAmount: 0 },
  ])
})

it('boxes of goods that are priced by the box alone cost what a box does', () => {
  const flavours = [portionOf({ ...flavour(0, false, 100), originalPrice: 0, unitPrice: 0 }, {}, soldLines)]
  const total = emptyTotal(flavours[0])
  total.sold.quantity = 24
  expect(divide(total, flavours, [0])[0].sold.unit.unitPrice).toBe(50)
})
