import type { GoodsLine } from './editing'
import type { Row } from './rules'
import type { Line } from '@/api/bill'
import { pick } from 'es-toolkit'
import { describe, expect, it } from 'vitest'
import { soldLines } from '../kinds/selling/soldLines'
import { getUnitListWithPrice } from '../lines/price'
import { objectionTo } from './checks'
import { linesOf, nameless, rowOf } from './rows'
import { chooseGiftUnit, choosePrice, chooseUnit, clearBatches, takeAssist, takeBatches, typeAmount, typeGift, typeQuantity } from './rules'

const unitList = [
  { unitType: 0 as const, unitName: '瓶', convertRelation: 1, barcode: '690' },
  { unitType: 2 as const, unitName: '提', convertRelation: 6 },
  { unitType: 1 as const, unitName: '箱', convertRelation: 12 },
]
const [bottle, pack, box] = [0, 1, 2]

/** Two boxes of 12 at 30 each, less 10 %. */
const goods: GoodsLine = {
  id: '1',
  goodsId: '9',
  goodsDetail: { baseInfo: {}, unitList },
  unitType: 1,
  unitName: '箱',
  unitConvert: 12,
  unitQuantity: 2,
  quantity: 24,
  unitAssist: '2箱',
  originalPrice: 30,
  discountRate: 90,
  unitPrice: 27,
  costPrice: 2,
  isEnableExpiration: true,
}

function unitsOf(line: Line) {
  return getUnitListWithPrice(line, {}, soldLines)
}

function rowWith(fields: Partial<GoodsLine> = {}, isNew = false): Row {
  const line = { ...goods, ...fields }
  return rowOf(line, unitsOf(line), soldLines, { isNew, hasGift: true })
}

const FROM_STOCK = { manufactureDate: '2024-01-01', billManufactureDate: [{ manufactureDate: '2024-01-01', quantity: 24 }] }

describe('goods that turn round', () => {
  it('lose what belonged to the other way', () => {
    const row = rowWith(FROM_STOCK)
    typeGift(row, '3', soldLines)

    typeQuantity(row, '-', soldLines)
    expect(row.line).toMatchObject(FROM_STOCK)
    typeQuantity(row, '-2', soldLines)
    expect(row.line).toMatchObject({ quantity: -24, manufactureDate: '', billManufactureDate: [] })
    expect(row.gift?.unitQuantity).toBe('')

    row.line.returnReason = '临期'
    takeBatches(row.line, [{ manufactureDate: '2024-02-01', quantity: -24 }], '-2箱', soldLines)
    typeGift(row, '-1', soldLines)
    typeQuantity(row, '5', soldLines)
    expect(row.line).toMatchObject({ returnReason: '', manufactureDate: '' })
    expect(row.gift).toMatchObject({ unitQuantity: 0, returnReason: '' })
  })

  it('do so too when they are counted in several units', () => {
    const row = rowWith(FROM_STOCK)
    takeAssist(row, { unitQuantity: -1.5, quantity: -18, unitAssist: '-1箱-1提', quantityAssist: '-18瓶' }, soldLines)
    expect(row.line).toMatchObject({ unitAmount: -40.5, manufactureDate: '' })
  })

  it('lose nothing to a forgotten minus, when they were refused and can only come back', () => {
    const refused = { returnReason: '临期', billManufactureDate: [{ manufactureDate: '2024-01-01', quantity: -24 }] }
    const row = rowWith({ ...refused, isLimitEdit: true, isReturn: true, unitQuantity: -2, quantity: -24, originQuantity: -24 })
    typeQuantity(row, '2', soldLines)
    typeQuantity(row, '-2', soldLines)
    expect(row.line).toMatchObject(refused)
  })

  it('are paid back, also when their amount is typed without its minus', () => {
    const row = rowWith({ unitQuantity: -2, quantity: -24 })
    typeAmount(row, 'unitAmount', '48', soldLines)
    expect(row.line).toMatchObject({ unitPrice: 24, discountRate: 80, saleAmount: -48 })
    typeAmount(row, 'originalAmount', '80', soldLines)
    expect(row.line).toMatchObject({ originalPrice: 40, saleAmount: -64 })
  })

  it('give the reason for which they were refused', () => {
    const row = rowWith({ isLimitEdit: true, isReturn: true, unitQuantity: 2 })
    typeQuantity(row, '-2', soldLines)
    expect(row.line.returnReason).toBe('拒收')
  })
})

describe('a gift', () => {
  it('is worth what the goods beside it cost', () => {
    const row = rowWith()
    expect(row.gift).toMatchObject({ unitName: '瓶', originalPrice: 2.5, discountRate: 90, unitPrice: 2.25 })

    typeAmount(row, 'originalPrice', '24', soldLines)
    expect(row.gift).toMatchObject({ originalPrice: 2, unitPrice: 1.8 })
    typeAmount(row, 'originalAmount', '96', soldLines)
    expect(row.gift).toMatchObject({ originalPrice: 4, unitPrice: 3.6 })
    typeAmount(row, 'discountRate', '50', soldLines)
    expect(row.gift).toMatchObject({ originalPrice: 4, unitPrice: 2 })
    typeAmount(row, 'unitAmount', '24', soldLines)
    expect(row.gift).toMatchObject({ unitPrice: 1, discountRate: 25, originalPrice: 4 })
    chooseGiftUnit(row, unitsOf(goods)[pack], soldLines)
    expect(row.gift).toMatchObject({ unitName: '提', unitPrice: 6, saleAmount: 0 })
  })

  it('takes neither batches nor subsidy from them', () => {
    const row = rowWith({ ...FROM_STOCK, isSubsidy: true, subsidyAmount: 20, supplierId: '3' })
    typeGift(row, '1', soldLines)
    expect(row.gift).toMatchObject({ billManufactureDate: [], supplierId: '', quantity: 1, grossProfitAmount: -2 })
  })
})

it.each([['5', '请录入批次'], ['0', ''], ['', '']])('a gift of %j instead of 12 bottles with batches: "%s"', (typed, objection) => {
  const row = rowWith()
  typeGift(row, '12', soldLines)
  takeBatches(row.gift!, [{ manufactureDate: '2024-01-01', quantity: 12 }], '1箱', soldLines)
  typeGift(row, '5', soldLines)
  typeGift(row, typed, soldLines)
  expect(objectionTo('giftDate', row, goods, soldLines, {})).toBe(objection)
})

describe('another unit', () => {
  it('keeps neither the barcode nor the price of the one before', () => {
    const row = rowWith()
    chooseUnit(row, unitsOf(goods)[bottle], soldLines)
    expect(row.line).toMatchObject({ id: '1', quantity: 2, barcode: '690', originalPrice: 2.5, unitAmount: 4.5 })
    chooseUnit(row, unitsOf(goods)[box], soldLines)
    expect(row.line).toMatchObject({ quantity: 24, barcode: undefined, unitAmount: 54 })
  })

  it.each([[false, 24], [true, 0]])('leaves the price of an order as it was agreed (gift: %s)', (isGift, saleAmount) => {
    const row = rowWith({ isGift })
    const agreed = { ...goods, originalPrice: 48, unitPrice: 48, unitConvert: 24 }
    chooseUnit(row, unitsOf(goods)[pack], soldLines, agreed)
    expect(row.line).toMatchObject({ originalPrice: 12, unitPrice: 12, unitAmount: 24, saleAmount })
  })
})

it('a price that is chosen has its own discount, unless one was typed', () => {
  const row = rowWith({ autoDiscountRate: 90 })
  const [usualBottle, , usualBox] = unitsOf(goods)
  const paid = { unitType: 1, pricetypeName: '最近价格', price: 26, autoDiscountRate: 100 } as const
  const wholesale = { unitType: 1, pricetypeName: '批发价', price: 30, autoDiscountRate: 90 } as const
  choosePrice(row, paid, soldLines)
  expect(row.line.unitPrice).toBe(26)
  chooseUnit(row, usualBottle, soldLines)
  chooseUnit(row, usualBox, soldLines, undefined, pick(row.lastPriced!, ['originalPrice', 'discountRate', 'unitPrice']))
  expect(row.line.unitPrice).toBe(26)
  choosePrice(row, wholesale, soldLines)
  expect(row.line.unitPrice).toBe(27)
  typeAmount(row, 'discountRate', '50', soldLines)
  choosePrice(row, paid, soldLines)
  expect(row.line.unitPrice).toBe(13)
  chooseUnit(row, usualBottle, soldLines)
  choosePrice(row, { ...paid, unitType: 0, price: 2 }, soldLines)
  expect(row.line.unitPrice).toBe(2)
})

it('batches that come to more raise the quantity', () => {
  const row = rowWith({ unitQuantity: 0.5, quantity: 6 })
  takeBatches(row.line, [{ manufactureDate: '2024-01-01', quantity: 3 }, { manufactureDate: '2024-02-01', quantity: 4 }], '1提1瓶', soldLines)
  expect(row.line).toMatchObject({ quantity: 7, unitQuantity: 0.583, unitAssist: '1提1瓶', manufactureDate: '2024-01-01', unitAmount: 15.74 })
})

it('whoever chooses no batch keeps his goods and their gift', () => {
  const row = rowWith(FROM_STOCK, true)
  typeGift(row, '1', soldLines)
  for (const line of [row.line, row.gift!])
    takeBatches(line, [], '', soldLines)
  expect(row).toMatchObject({ line: { unitQuantity: 2, manufactureDate: '' }, gift: { unitQuantity: 1 } })
})

describe('batches that no longer make up the quantity', () => {
  const objection = (row: Row) => objectionTo('manufactureDate', row, goods, soldLines, {})

  it('are asked for when goods go out', () => {
    const row = rowWith(FROM_STOCK)
    expect(objection(row)).toBe('')
    typeQuantity(row, '5', soldLines)
    expect(objection(row)).toBe('请录入批次')
    clearBatches(row.line)
    expect(objection(row)).toBe('')
  })

  it.each([
    ['follow it when all that comes in is of one date', [-24], '-5', [-60], ''],
    ['are asked for when it is of several', [-12, -12], '-5', [-12, -12], '请录入批次'],
  ])('%s', (_, quantities, typed, expected, text) => {
    const row = rowWith({ unitQuantity: -2, quantity: -24, returnReason: '临期' })
    takeBatches(row.line, quantities.map((quantity, index) => ({ manufactureDate: `2024-0${index + 1}-01`, quantity })), '-2箱', soldLines)
    typeQuantity(row, typed, soldLines)
    expect(row.line.billManufactureDate?.map(({ quantity }) => quantity)).toEqual(expected)
    expect(objection(row)).toBe(text)
  })

  it('leave nothing of how the server had split them', () => {
    const stored = { id: 'b', manufactureDate: '2024-01-01', quantity: -24, quantityBig: -2 }
    const row = rowWith({ unitQuantity: -2, quantity: -24, billManufactureDate: [stored] })
    typeQuantity(row, '-5', soldLines)
    expect(row.line.billManufactureDate).toEqual([{ manufactureDate: '2024-01-01', quantity: -60 }])
  })
})

describe('what goes on the bill', () => {
  it('is each line with its gift, if there is one', () => {
    const [first, second] = [rowWith({}, true), rowWith({}, true)]
    typeGift(second, '2', soldLines)
    const waiting = nameless([first, second])
    waiting.forEach((line, index) => line.id = `new ${index}`)
    expect(linesOf([first, second]).map(({ id, parentId, unitQuantity }) => [id, parentId, unitQuantity])).toEqual([
      ['new 0', undefined, 2],
      ['new 1', undefined, 2],
      ['new 2', 'new 1', 2],
    ])
  })

  it('is an untouched line as it was, with the gift that it had', () => {
    const line = { ...goods, unitAmount: 53, unitPriceIsForward: false, gift: { ...goods, id: '2', parentId: '1', unitQuantity: 1 } }
    const [main, gift] = linesOf([rowWith(line)])
    expect(main).toMatchObject({ id: '1', unitAmount: 53, unitPriceIsForward: false })
    expect(gift).toMatchObject({ id: '2', parentId: '1' })
  })
})
