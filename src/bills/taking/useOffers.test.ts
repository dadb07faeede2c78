import type { OfferRules } from './useOffers'
import type { Line } from '@/api/bill'
import { range } from 'es-toolkit'
import { expect, it } from 'vitest'
import { joinUnits } from '@/components/business/biz-assist-input/assist'
import { addsUp } from '../../../backend/bills/checks'
import { soldLines } from '../kinds/selling/soldLines'
import { getUnitListWithPrice } from '../lines/price'
import { useOffers } from './useOffers'

const unitList = [{ unitType: 0 as const, unitName: '瓶', convertRelation: 1 }, { unitType: 1 as const, unitName: '箱', convertRelation: 12 }]

/** Ten boxes of 12 bottles, at 60 a box. `left`: how many bottles can still be returned. */
function sold(id: string, left: number, fields: Partial<Line> = {}): Line {
  const prices = { originalPrice: 60, discountRate: 100, unitPrice: 60, unitAmount: 600, saleAmount: 600 }
  const unit = { unitType: 1 as const, unitName: '箱', unitConvert: 12 }
  return { id, goodsId: id, name: id, goodsDetail: { baseInfo: {}, unitList }, ...unit, ...prices, unitQuantity: 10, quantity: 120, unitAssist: '10箱', canReturnQuantity: left, ...fields }
}

function offered(lines: Line[], rules: OfferRules = {}, held?: Line) {
  const page = useOffers<Line>({ most: line => line.canReturnQuantity, tooMuch: '太多', ...rules }, soldLines)
  page.offer(lines, () => held)
  return { ...page, first: page.offers.value[0] }
}

it.each<[string, number, OfferRules, Partial<Line>]>([
  ['all that is left', 24, {}, { unitQuantity: 2, quantity: 24, saleAmount: 120 }],
  ['five bottles, which stay five', 5, {}, { unitQuantity: 0.417, quantity: 5, unitAssist: '5瓶' }],
  ['a broken box in bottles', 5, { fallsBackToSmall: true }, { unitName: '瓶', unitQuantity: 5, unitPrice: 5, saleAmount: 25 }],
  ['one unit of a line without a limit', 5, { most: undefined }, { unitQuantity: 1, quantity: 12 }],
])('a tick takes %s', (_, left, rules, line) => {
  const { first, tick, taken } = offered([sold('beer', left)], rules)
  tick(first)
  expect(taken()).toMatchObject([line])
})

it.each([['0.2', 3], ['0.417', 5], ['0.418', 5], ['7', 5]])('%s boxes of which five bottles are left come to %i', async (typed, quantity) => {
  const { first, type, taken } = offered([sold('beer', 5)])
  await type(first, typed)
  expect(taken()).toMatchObject([{ quantity, saleAmount: quantity === 3 ? 15 : 25.02 }])
})

it('keeps to the limit in another unit, and in several at once', async () => {
  const { first, type, chooseUnit, takeAssist } = offered([sold('beer', 20)])
  const [bottle, box] = getUnitListWithPrice(first.line, {}, soldLines)
  // Pickers give each option an `id` and a `name`: neither may replace that of the line.
  await chooseUnit(first, { ...bottle, ...{ id: 0, name: '瓶' } })
  type(first, '2')
  await chooseUnit(first, box)
  expect(first.line).toMatchObject({ id: 'beer', name: 'beer', unitName: '箱', quantity: 20 })
  type(first, '1')
  await takeAssist(first, { unitQuantity: 1.75, quantity: 21, unitAssist: '1箱9瓶', quantityAssist: '21瓶' })
  expect(first.line.quantity).toBe(20)
})

it('takes any number of bottles in several units, and the back end agrees with what they come to', () => {
  const { first, takeAssist, taken } = offered([sold('beer', 120)])
  const wrong = range(1, 25).filter((bottles) => {
    takeAssist(first, joinUnits({ bigUnitQuantity: '', middleUnitQuantity: '', smallUnitQuantity: bottles }, first.line))
    const [line] = taken()
    return line.quantity !== bottles || !addsUp(line)
  })
  expect(wrong).toEqual([])
})

const inBottles = { unitType: 0 as const, unitName: '瓶', unitConvert: 1 }

it.each<[string, Partial<Line>, string, Partial<Line>]>([
  ['as it is', { unitQuantity: 2, quantity: 24, unitPrice: 50, saleAmount: 100 }, '', { unitQuantity: 2, saleAmount: 100 }],
  ['as its editor has rounded it', { unitQuantity: 0.083, quantity: 1, saleAmount: 4.98 }, '', { unitQuantity: 0.083, quantity: 1, saleAmount: 4.98 }],
  ['at the price that was typed for a bottle, however many there are', { ...inBottles, unitQuantity: 6, quantity: 6, originalPrice: 3, unitPrice: 3, saleAmount: 18 }, '7', { unitPrice: 3, saleAmount: 21 }],
])('takes a line that the bill holds %s', async (_, fields, typed, line) => {
  const { first, type, taken } = offered([sold('beer', 120)], {}, sold('taken', 120, fields))
  if (typed)
    await type(first, typed)
  expect(taken()).toMatchObject([{ id: 'beer', ...line }])
})

it('takes what was ticked before a filter, and of the rest only what that shows', () => {
  const { first, offers, type, takeAssist, tickAll, clear, narrow, taken } = offered(['beer', 'wine', 'rice', 'juice'].map(name => sold(name, 24)))
  type(first, '2')
  narrow({ keywords: 'wine' })
  tickAll()
  narrow({ keywords: 'rice' })
  takeAssist(offers.value[2], { unitQuantity: 0.5, quantity: 6, unitAssist: '6瓶', quantityAssist: '6瓶' })
  expect(taken().map(({ id, quantity }) => [id, quantity])).toEqual([['beer', 24], ['wine', 24], ['rice', 6]])
  tickAll()
  expect(taken().map(({ id }) => id)).toEqual(['beer', 'wine'])
  clear()
  expect(taken()).toEqual([])
})
