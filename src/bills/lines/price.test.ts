import type { Line, OfferedGoods } from '@/api/bill'
import type { PriceRow } from '@/api/goods'
import { expect, it } from 'vitest'
import { soldLines } from '../kinds/selling/soldLines'
import { fillPrice, getUnitListWithPrice, pricedUnits } from './price'

const unitList = [
  { unitType: 0, unitName: '瓶', convertRelation: 1 },
  { unitType: 1, unitName: '箱', convertRelation: 24 },
] as const

type Prices = [bottle: number] | [bottle: number, box: number]

/** One price list; a unit can be missing from it. */
function list(pricetypeName: string, prices: number[] = []): PriceRow[] {
  return prices.map((price, index) => ({ unitType: unitList[index].unitType, pricetypeId: pricetypeName, pricetypeName, price }))
}

it.each<[string, { quoted?: Prices, recent?: Prices, wholesale: Prices }, Prices]>([
  ['a box without a price costs what its bottles do', { wholesale: [2, 0] }, [2, 48]],
  ['a bottle without a price costs its share of the box', { wholesale: [0, 50] }, [2.0833, 50]],
  ['a box whose bottles are quoted costs what they do, and not what it did the last time', { quoted: [2, 0], recent: [1.5, 36], wholesale: [2.5, 0] }, [2, 48]],
  ['what is quoted for nothing costs nothing', { quoted: [0, 0], wholesale: [2, 48] }, [0, 0]],
  ['so does a bottle whose box is not quoted', { quoted: [0], wholesale: [2, 48] }, [0, 48]],
])('%s', (_, { quoted, recent, wholesale }, expected) => {
  const [price] = quoted ?? wholesale
  const goods = {
    goodsDetail: { baseInfo: {}, unitList: [...unitList], priceList: [...list('批发价', wholesale), ...list('最近价格', recent), ...list('报价单', quoted)] },
    unitType: 0,
    unitConvert: 1,
    originalPrice: price,
    unitPrice: price,
    priceSource: quoted ? '报价单' : '批发价',
  } as unknown as OfferedGoods
  expect(pricedUnits(goods, { isOffer: true, priceOrderKind: 0, applySupplyPrice: '批发价' }, soldLines).map(({ unitPrice }) => unitPrice)).toEqual(expected)
})

it.each<[string, { quoted?: Prices, wholesale: Prices }, string, number]>([
  ['was quoted', { quoted: [1.8], wholesale: [2, 0] }, '批发价', 43.2],
  ['was quoted, where no price list is kept', { quoted: [1.8], wholesale: [0, 0] }, '批发价', 43.2],
  ['has by another list, where the quotation has none', { quoted: [0, 0], wholesale: [2, 0] }, '批发价', 48],
  ['has, where the server knows of no price for the box', { wholesale: [2] }, '', 48],
])('a box is completed at the price that its bottle %s', (_, { quoted, wholesale }, priceSource, expected) => {
  const priceList = [...list('批发价', wholesale), ...list('报价单', quoted)]
  const line = { goodsDetail: { baseInfo: {}, unitList: [...unitList], priceList }, unitType: 1, unitConvert: 24, originalPrice: 0, unitPrice: 0, priceSource } as unknown as Line
  fillPrice(line, { isOffer: true, applySupplyPrice: '批发价' }, soldLines)
  expect(line.unitPrice).toBe(expected)
})

it('a box without a price costs what the usual unit of the goods does, where several have a price', () => {
  const units = [...unitList, { unitType: 2, unitName: '提', convertRelation: 6 }]
  const priceList = [...list('批发价', [2, 0]), { unitType: 2, pricetypeId: '批发价', pricetypeName: '批发价', price: 11 }]
  const line = { goodsDetail: { baseInfo: { defaultSaleUnit: 2 }, unitList: units, priceList }, unitType: 1, unitConvert: 24, originalPrice: 0, unitPrice: 0, priceSource: '批发价' } as unknown as Line
  fillPrice(line, { applySupplyPrice: '批发价' }, soldLines)
  expect(line.unitPrice).toBe(44)
})

it('a line in bottles that is put in boxes costs what its bottles do, where the box has no price', () => {
  const line = { goodsDetail: { baseInfo: {}, unitList: [...unitList], priceList: list('批发价', [2, 0]) }, unitType: 0, unitConvert: 1, originalPrice: 2, unitPrice: 2, priceSource: '批发价' } as unknown as Line
  expect(getUnitListWithPrice(line, { applySupplyPrice: '批发价' }, soldLines).map(({ unitPrice }) => unitPrice)).toEqual([2, 48])
})
