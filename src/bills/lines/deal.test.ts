import type { GoodsLine } from '../line-editor/editing'
import type { TypedField } from '../line-editor/rules'
import type { Line } from '@/api/bill'
import type { PriceRow, UnitType } from '@/api/goods'
import { describe, expect, it } from 'vitest'
import { calc } from '@/common/utils/calc'
import { addsUp } from '../../../backend/bills/checks'
import { soldLines } from '../kinds/selling/soldLines'
import { rowOf } from '../line-editor/rows'
import { chooseUnit, takeAssist, typeAmount, typeQuantity } from '../line-editor/rules'
import { useOffers } from '../taking/useOffers'
import { CALC_TRIGGER, calcLine, figure } from './calculation'
import { dealOf } from './deal'
import { getUnitListWithPrice } from './price'

const [BOTTLE, BOX] = [0, 1] as const

/** Today's prices, which differ from all that was agreed on below: a mix-up would show. */
const priceList = [{ unitType: BOTTLE, price: 2.47, pricetypeName: '批发价' }, { unitType: BOX, price: 47, pricetypeName: '批发价' }] as PriceRow[]

/** Two boxes of 24 at 30 each. */
function sold(fields: Partial<GoodsLine> = {}, size = 24): GoodsLine {
  const unitList = [{ unitType: BOTTLE, unitName: '瓶', convertRelation: 1 }, { unitType: BOX, unitName: '箱', convertRelation: size }]
  const line: GoodsLine = {
    ...{ id: '1', goodsId: '9', goodsDetail: { baseInfo: {}, unitList, priceList }, priceSource: '批发价', discountRate: 100 },
    ...{ unitType: BOX, unitName: '箱', unitConvert: size, unitQuantity: 2, quantity: '', unitAssist: '', originalPrice: 30, unitPrice: 30 },
    ...fields,
  }
  calcLine(line, CALC_TRIGGER.QUANTITY, soldLines)
  return line
}

const unitsOf = (line: Line) => getUnitListWithPrice(line, {}, soldLines)
const open = (line: GoodsLine) => rowOf(line, unitsOf(line), soldLines, { isNew: false, hasGift: false })

/** 240 bottles for 500: no price of four decimals for one bottle gives that amount. */
function soldForAnAmount(): Line {
  const row = open(sold({ unitType: BOTTLE, unitConvert: 1, unitQuantity: 240 }))
  typeAmount(row, 'unitAmount', '500', soldLines)
  return row.line
}

/** The line as it comes back from the server, which doesn't store `deal`. */
const stored = (line: Line): Line => ({ ...line, deal: undefined })

/** A return line for the goods of `source`, at what was agreed on there. */
const takenBack = (source: Line): GoodsLine => ({ ...source, deal: dealOf(source), id: '2', busiOrderGoodsId: source.id })

function into(row: ReturnType<typeof open>, unitType: UnitType) {
  chooseUnit(row, unitsOf(row.line)[unitType], soldLines)
}

describe('what was agreed on', () => {
  it.each([['12', 15], ['24', 30], ['48', 60], ['7', 8.75]])('%s bottles of a box at 30 go back for %d', (bottles, amount) => {
    const row = open(takenBack(sold()))
    into(row, BOTTLE)
    typeQuantity(row, bottles, soldLines)
    expect(row.line).toMatchObject({ unitPrice: 1.25, unitAmount: amount, priceSource: '批发价' })

    const source = { ...sold(), busiOrderGoodsId: '1' }
    const page = useOffers({}, soldLines)
    page.offer([source])
    const [offer] = page.offers.value
    page.chooseUnit(offer, unitsOf(offer.line)[BOTTLE])
    page.type(offer, bottles)
    expect(page.taken()).toMatchObject([{ unitAmount: amount }])
  })

  it('is the amount where one was typed: for all of the goods, for a part, and for goods of another type', () => {
    const source = stored(soldForAnAmount())
    expect(source).toMatchObject({ unitPrice: 2.0833, unitAmount: 500, unitPriceIsForward: false })

    const row = open(source)
    calcLine(row.line, CALC_TRIGGER.QUANTITY, soldLines)
    expect(row.line.unitAmount).toBe(500)
    for (const [text, amount] of [['2', 4.17], ['24', 50], ['120', 250], ['240', 500]] as const) {
      typeQuantity(row, text, soldLines)
      expect(row.line.unitAmount).toBe(amount)
    }
    typeAmount(row, 'discountRate', '90', soldLines)
    typeQuantity(row, '240', soldLines)
    expect(addsUp(row.line)).toBe(true)

    const page = useOffers<Line>({ most: () => 240 }, soldLines)
    page.offer([source])
    page.tickAll()
    expect(page.taken()).toMatchObject([{ unitAmount: 500, saleAmount: 500 }])
  })

  it('is what stands before the discount, if that was typed', () => {
    const row = open(sold({ unitType: BOTTLE, unitConvert: 1, unitQuantity: 240 }))
    typeAmount(row, 'originalAmount', '500', soldLines)
    expect(row.line).toMatchObject({ originalPrice: 2.0833, originalAmount: 500, unitAmount: 500 })
    typeAmount(row, 'discountRate', '95', soldLines)
    expect(row.line).toMatchObject({ originalAmount: 500, unitAmount: 475 })
  })

  it.each<[string, [TypedField | 'quantity', string][]]>([
    ['after another quantity', [['unitAmount', '152.88'], ['quantity', '3'], ['discountRate', '85']]],
    ['before another quantity', [['unitAmount', '152.88'], ['discountRate', '85'], ['quantity', '3']]],
    ['before the original amount', [['discountRate', '85'], ['originalAmount', '152.88'], ['quantity', '3']]],
  ])('gives a discount on what the goods come to: %s', (_, edits) => {
    const row = open(sold({ unitType: BOTTLE, unitConvert: 1, unitQuantity: 1, originalPrice: 0, unitPrice: 0 }))
    edits.forEach(([field, text]) => field === 'quantity' ? typeQuantity(row, text, soldLines) : typeAmount(row, field, text, soldLines))
    expect(row.line).toMatchObject({ originalAmount: 458.64, unitAmount: 389.84 })
    typeQuantity(row, '300', soldLines)
    expect(row.line).toMatchObject({ originalAmount: 45864, unitAmount: 38984.4 })
  })

  it('gives goods without a price theirs, whatever the first keys were', () => {
    const row = open(sold({ originalPrice: 0, unitPrice: 0 }))
    for (const text of ['2', '25', '250'])
      typeAmount(row, 'unitAmount', text, soldLines)
    expect(row.line).toMatchObject({ unitPrice: 125, originalPrice: 125, discountRate: 100, unitAmount: 250 })
    typeAmount(row, 'unitAmount', '200', soldLines)
    expect(row.line).toMatchObject({ originalPrice: 100, discountRate: 100 })
  })

  it('by hand gives way to the price of the unit that is chosen by hand', () => {
    const line = sold()
    const row = open(line)
    typeAmount(row, 'originalPrice', '28', soldLines)
    chooseUnit(row, unitsOf(line)[BOTTLE], soldLines)
    expect(row.line).toMatchObject({ unitPrice: 2.47, unitAmount: 4.94 })
  })
})

/** Random numbers, but the same ones in each run. */
function dice(seed: number) {
  return (sides: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % sides
  }
}

type Edit = (row: ReturnType<typeof open>, roll: (sides: number) => number, line: Line) => void

const COUNTING: Edit[] = [
  (row, roll) => typeQuantity(row, String(roll(400) / (row.line.unitType === BOX ? 8 : 1) | 0), soldLines),
  (row, roll) => typeQuantity(row, String(-roll(60)), soldLines),
  (row, roll, line) => chooseUnit(row, unitsOf(line)[roll(2)], soldLines),
  (row, roll) => {
    const quantity = 1 + roll(300)
    takeAssist(row, { quantity, unitQuantity: Math.ceil(quantity * 1000 / figure(row.line.unitConvert, 1)) / 1000, unitAssist: '', quantityAssist: '' }, soldLines)
  },
  row => calcLine(row.line, CALC_TRIGGER.QUANTITY, soldLines),
]

const PRICING: Edit[] = (['originalPrice', 'discountRate', 'originalAmount', 'unitAmount'] as const).map(field =>
  (row, roll) => typeAmount(row, field, String((1 + roll(field === 'discountRate' ? 120 : 90000)) / (field === 'discountRate' ? 1 : 100)), soldLines))

const PRICES = [30, 100, 0.07, 33.3333, 1999.99]

describe.each(PRICES)('whatever is done to a line at %d', (unitPrice) => {
  const start = () => sold({ unitPrice, originalPrice: unitPrice })

  function play(seed: number, line: Line, edits: Edit[], look: (row: ReturnType<typeof open>) => void) {
    const roll = dice(seed)
    const row = open(line)
    for (let step = 0; step < 40; step++) {
      edits[roll(edits.length)](row, roll, line)
      look(row)
    }
    return row
  }

  it('price times quantity is the amount, or the amount leads', () => {
    for (let seed = 1; seed <= 60; seed++) {
      play(seed, seed % 2 ? start() : takenBack(start()), [...COUNTING, ...PRICING], ({ line }) => {
        expect(addsUp(line), JSON.stringify({ seed, ...line, goodsDetail: undefined })).toBe(true)
      })
    }
  })

  it('a document\'s line costs what the document says', () => {
    for (let seed = 1; seed <= 60; seed++) {
      const source = seed % 2 ? start() : stored(soldForAnAmount())
      const line = takenBack(source)
      const [cost, count] = source.unitPriceIsForward ? [source.unitPrice, source.unitConvert] : [source.unitAmount, source.quantity]
      const row = play(seed, line, COUNTING, ({ line: { unitAmount, quantity, unitType, unitQuantity } }) => {
        // A part of a box has only three decimals: the amount may follow from these, or from the exact number of bottles.
        const counts = [figure(quantity), ...unitType === BOX ? [figure(unitQuantity) * 24] : []]
        const amounts = counts.map(wanted => calc(cost).times(wanted).div(count).to2())
        expect(amounts).toContain(unitAmount)
      })
      chooseUnit(row, unitsOf(line)[source.unitType!], soldLines)
      typeQuantity(row, String(source.unitQuantity), soldLines)
      const said = ['unitPrice', 'originalPrice', 'discountRate', 'unitAmount', 'saleAmount'] as const
      expect(said.map(field => row.line[field])).toEqual(said.map(field => source[field]))
    }
  })
})
