import type { Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { rowOf } from '@/bills/line-editor/rows'
import { chooseUnit, typeQuantity } from '@/bills/line-editor/rules'
import { getUnitListWithPrice } from '@/bills/lines/price'
import { deliveredLines, refusedAlong, reverseGoods, wholeReturnOf, withReversalsFollowing } from './reversal'

const unitList = [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 12 }]
const priceList = [{ unitType: 0, price: 5.5, pricetypeName: '批发价' }]

/** Two boxes of twelve. */
function line(changes: Partial<Line> = {}): Line {
  const priced = { originalPrice: 60, discountRate: 100, unitPrice: 60, saleAmount: 120 }
  return { id: 'a', goodsId: 'g', name: '啤酒', priceSource: '批发价', goodsDetail: { unitList, priceList }, unitType: 1, unitConvert: 12, unitQuantity: 2, quantity: 24, unitAssist: '2箱', ...priced, ...changes } as Line
}

const dated = { isEnableExpiration: true, manufactureDate: '2024-01-01' }
const batches = (...quantities: number[]) => quantities.map((quantity, index) => ({ manufactureDate: `2024-0${index + 1}-01`, quantity }))

it.each<[string, Partial<Line>, Partial<Line>]>([
  ['whole boxes', { parentId: 'main' }, { quantity: -24, saleAmount: -120, returnReason: '拒收', parentId: '', billManufactureDate: [] }],
  ['16 bottles that show as 1.334 boxes', { quantity: 16, unitQuantity: 1.334 }, { quantity: -16, unitQuantity: -1.334, saleAmount: -80.04, quantityAssist: '-16瓶' }],
  ['one batch', dated, { billManufactureDate: batches(-24) }],
  ['two batches', { ...dated, billManufactureDate: batches(10, 14) }, { billManufactureDate: batches(-10, -14) }],
  ['goods that came back', { ...dated, quantity: -12, unitQuantity: -1, returnReason: '临期' }, { quantity: 12, saleAmount: 60, returnReason: '', manufactureDate: '' }],
])('reverses %s', (_, source, reversed) => {
  expect(reverseGoods(line(source), 'r')).toMatchObject({ id: 'r', parentId1: 'a', isReturn: true, ...reversed })
})

it('what the server has noted on the batches that were brought stays with them', () => {
  const brought = batches(10, 14).map((batch, index) => ({ ...batch, id: `b${index}`, billDetailId: 'a', quantitySmall: batch.quantity }))
  expect(reverseGoods(line({ ...dated, billManufactureDate: brought }), 'r').billManufactureDate).toEqual(batches(-10, -14))
})

it.each<[string, Partial<Line>, Partial<Line>]>([
  ['boxes that go back by the bottle', {}, { unitAmount: -120 }],
  ['240 bottles for 500', { unitType: 0, unitConvert: 1, unitQuantity: 240, quantity: 240, unitPrice: 2.0833, originalPrice: 2.0833, unitAmount: 500, originalAmount: 500, unitPriceIsForward: false }, { unitAmount: -500 }],
])('leaves nothing to pay when all is refused: %s', (_, source, refused) => {
  const opened = deliveredLines.forEditor([line(source)], reverseGoods(line(source), 'r'))
  const units = getUnitListWithPrice(opened, {}, deliveredLines)
  const row = rowOf(opened, units, deliveredLines, { isNew: false, hasGift: false })
  chooseUnit(row, units[0], deliveredLines)
  typeQuantity(row, String(opened.quantity), deliveredLines)
  expect(row.line).toMatchObject(refused)
})

it('puts a confirmed reversal behind its source, and opens it within what was brought', () => {
  const lines = [line({ ...dated, billManufactureDate: batches(10, 14) }), line({ id: 'b' })]
  const opened = deliveredLines.forEditor(lines, reverseGoods(lines[0], 'r'))
  expect(opened).toMatchObject({ isLimitEdit: true, originQuantity: -24, originBillManufactureDate: batches(-10, -14) })
  expect(withReversalsFollowing(lines, opened, [opened]).map(({ id }) => id)).toEqual(['a', 'r', 'b'])
})

it.each<[string, Partial<Line>, Partial<Line>]>([
  ['in the same unit', {}, { unitPrice: 43.2, saleAmount: -86.4 }],
  ['in bottles', { unitType: 0, unitConvert: 1, unitQuantity: -5, quantity: -5, originalPrice: 5, unitPrice: 5 }, { originalPrice: 4, unitPrice: 3.6, saleAmount: -18 }],
])('takes goods back at the new price of their source, %s', (_, refused, repriced) => {
  const lines = [line(), { ...reverseGoods(line(), 'r'), ...refused }]
  const cheaper = line({ originalPrice: 48, discountRate: 90, unitPrice: 43.2 })
  expect(withReversalsFollowing(lines, lines[0], [cheaper])[1]).toMatchObject(repriced)
})

it('leaves out of a whole return earlier returns, related goods, and goods of no known batch', () => {
  const lines = [line(), reverseGoods(line(), 'r'), line({ id: 'b', associatedFlag: true }), line({ id: 'c', name: '酸奶', isEnableExpiration: true }), line({ id: 'd', isEnableExpiration: true, billManufactureDate: batches(24) })]
  const { delivered, blocked, reversible } = wholeReturnOf(lines)
  expect([delivered, reversible].map(found => found.map(({ id }) => id))).toEqual([['a', 'b', 'c', 'd'], ['a', 'd']])
  expect(blocked).toEqual(['第3行商品【酸奶】'])
})

it.each<[string, number, Partial<Line>]>([
  ['all', -24, { saleAmount: -10, billManufactureDate: batches(-10, -14) }],
  ['half', -12, { saleAmount: -5, billManufactureDate: [] }],
])('crates go back at the price at which they were brought, when the customer refuses %s of their goods', (_, quantity, back) => {
  const crates = line({ ...dated, associatedFlag: true, billManufactureDate: batches(10, 14), originalPrice: 5, unitPrice: 5, saleAmount: 10 })
  // Crates that the sale itself has taken back, at another price, must not count.
  const fetched = line({ ...crates, quantity: -12, unitQuantity: -1, originalPrice: 7, unitPrice: 7 })
  const found = [line({ associatedFlag: true, quantity, unitQuantity: quantity / 12 }), line({ goodsId: 'never brought', quantity })]
  expect(refusedAlong(found, [fetched, crates])).toMatchObject([{ isReturn: true, ...back }])
})
