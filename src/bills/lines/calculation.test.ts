import type { CalcTrigger } from './calculation'
import type { Line } from '@/api/bill'
import { describe, expect, it } from 'vitest'
import { saleReturn } from '../kinds/saleReturn/trade'
import { SALE_LINE } from '../kinds/selling/saleLine'
import { CALC_TRIGGER, calcLine } from './calculation'
import { getGoodsAssistCount, getSameGoodsAssistCount } from './counts'
import { getUnitListWithPrice } from './price'

const { QUANTITY, ORIGINAL_PRICE, DISCOUNT_RATE, UNIT_AMOUNT, ORIGINAL_AMOUNT, ASSIST_QUANTITY, UNIT_PRICE } = CALC_TRIGGER

const unitList = [
  { unitType: 0, unitName: '个', convertRelation: 1 },
  { unitType: 2, unitName: '包', convertRelation: 6 },
  { unitType: 1, unitName: '箱', convertRelation: 24 },
] as const

/** Sold by the box of 24 at 120, less 5 %. */
function line(fields: Partial<Line> = {}): Line {
  return {
    id: '1',
    goodsId: '2',
    goodsDetail: { baseInfo: {}, unitList: [...unitList] },
    unitType: 1,
    unitConvert: 24,
    unitQuantity: '',
    quantity: '',
    unitAssist: '',
    costPrice: 4.1,
    originalPrice: 120,
    discountRate: 95,
    unitPrice: 114,
    saleSpecialCode: '1',
    ...fields,
  }
}

/** Types one field after another, each followed by its calculation. */
function edited(start: Line, ...edits: [Partial<Line>, CalcTrigger][]): Line {
  edits.forEach(([fields, trigger]) => calcLine(Object.assign(start, fields), trigger, SALE_LINE))
  return start
}

describe('a goods line', () => {
  const twoBoxes: [Partial<Line>, CalcTrigger] = [{ unitQuantity: 2 }, QUANTITY]

  it.each<[string, [Partial<Line>, CalcTrigger][], Partial<Line>]>([
    ['a quantity', [twoBoxes], {
      quantity: 48,
      unitAssist: '2箱',
      costAmount: 196.8,
      unitCostPrice: 98.4,
      originalAmount: 240,
      unitAmount: 228,
      saleAmount: 228,
      grossProfitAmount: 31.2,
      grossProfitRate: '13.68%',
      discountAmount: 12,
      unitPriceIsForward: true,
    }],
    ['an amount', [twoBoxes, [{ unitAmount: 230 }, UNIT_AMOUNT]], {
      unitPrice: 115,
      discountRate: 96,
      originalAmount: 240,
      saleAmount: 230,
      grossProfitRate: '14.43%',
      discountAmount: 10,
      unitPriceIsForward: false,
    }],
    ['an original amount', [twoBoxes, [{ originalAmount: 250, discountRate: 96 }, ORIGINAL_AMOUNT]], {
      priceSource: '手工录入',
      originalPrice: 125,
      unitPrice: 120,
      unitAmount: 240,
      unitPriceIsForward: false,
    }],
    ['an original price', [twoBoxes, [{ originalPrice: '99.99' }, ORIGINAL_PRICE]], { unitPrice: 94.9905, unitAmount: 189.98, originalAmount: 199.98 }],
    ['a discount rate', [twoBoxes, [{ discountRate: '50' }, DISCOUNT_RATE]], { unitPrice: 60, unitAmount: 120, discountAmount: 120 }],
    ['a price taken over', [twoBoxes, [{ unitPrice: 57 }, UNIT_PRICE]], { originalPrice: 60, originalAmount: 120, unitAmount: 114 }],
    ['several units', [[{ unitQuantity: 1.25, quantity: 30, unitAssist: '1箱1包' }, ASSIST_QUANTITY]], { quantity: 30, unitAssist: '1箱1包', unitAmount: 142.5 }],
    ['part of a box', [[{ unitQuantity: '0.3' }, QUANTITY]], { quantity: 8, unitQuantity: 0.334, unitAssist: '1包2个' }],
    ['a return', [[{ unitQuantity: -0.3 }, QUANTITY]], { quantity: -8, unitQuantity: -0.334, unitAmount: -38.08 }],
    ['nothing', [twoBoxes, [{ unitQuantity: '' }, QUANTITY]], { quantity: '', unitAssist: '', unitAmount: 0, saleAmount: 0, grossProfitRate: '' }],
    ['an amount without a quantity', [[{ unitQuantity: 0, unitAmount: 10 }, UNIT_AMOUNT]], { unitPrice: 114, unitAmount: 10 }],
    ['an amount without a price', [[{ unitQuantity: 2, originalPrice: '', unitAmount: 190 }, UNIT_AMOUNT]], { unitPrice: 95, originalPrice: 100, originalAmount: 200 }],
    ['a price at rate 0', [twoBoxes, [{ discountRate: 0, unitPrice: 57 }, UNIT_PRICE]], { originalPrice: 120, discountRate: 0 }],
    ['a first price at rate 0', [twoBoxes, [{ discountRate: 0, originalPrice: 0, unitPrice: 57 }, UNIT_PRICE]], { originalPrice: 57, discountRate: 100 }],
    ['a gift', [[{ unitQuantity: 2, isAmountClearing: true, subsidyAmount: 6.8 }, QUANTITY]], { unitAmount: 228, saleAmount: 0, grossProfitAmount: -190, grossProfitRate: '' }],
    ['an exhibit', [[{ unitQuantity: 2, saleSpecialCode: '4' }, QUANTITY]], { displayAmount: 228 }],
  ])('follows %s', (_, edits, expected) => {
    expect(edited(line(), ...edits)).toMatchObject(expected)
  })

  it('sold by measure keeps the decimals of its small unit', () => {
    const apples = line({ goodsDetail: { baseInfo: { isPackingRation: true }, unitList: [unitList[0]] }, unitType: 0, unitConvert: 1 })
    expect(edited(apples, [{ unitQuantity: 2.3456 }, QUANTITY])).toMatchObject({ quantity: 2.346, unitQuantity: 2.346 })
  })

  const boxOf12 = { goodsDetail: { baseInfo: {}, unitList: [unitList[0], { ...unitList[2], convertRelation: 12 }] }, unitConvert: 12 }

  it.each([[1.334, 16], [-1.334, -16], [1.333, 16], [1.335, 17]])('of %d boxes of 12 has %i bottles', (unitQuantity, quantity) => {
    expect(edited(line(boxOf12), [{ unitQuantity }, QUANTITY])).toMatchObject({ quantity })
  })

  it('stays as it is when nothing was edited', () => {
    const saved = edited(line({ ...boxOf12, unitQuantity: 1.334, quantity: 16 }), [{}, QUANTITY])
    expect(saved).toMatchObject({ quantity: 16, unitQuantity: 1.334, unitAssist: '1箱4个' })
    expect(edited({ ...saved }, [{}, QUANTITY])).toEqual(saved)
  })
})

describe('the price of each unit', () => {
  const priceList = [
    { unitType: 1, pricetypeId: '9', pricetypeName: '批发价', price: 100, autoDiscountRate: 90 },
    { unitType: 1, pricetypeName: '最近价格', price: 98 },
    { unitType: 1, pricetypeName: '报价单', price: 97 },
    { unitType: 1, pricetypeName: '报价单', price: 96, unitPrice: 95 },
    { unitType: 0, pricetypeName: '零售价', price: 6, fixedPricetypeId: '4' },
  ] as const
  const priced = (fields: Partial<Line> = {}) => line({
    goodsDetail: { baseInfo: {}, unitList: [...unitList], priceList: [...priceList] },
    priceSource: '批发价',
    ...fields,
  })
  const box = (party: object, rules = SALE_LINE, fields?: Partial<Line>) =>
    getUnitListWithPrice(priced(fields), party, rules).find(unit => unit.unitType === 1)

  it.each([
    ['the quotation', { isOffer: true, priceOrderKind: 0 }, SALE_LINE, { originalPrice: 96, unitPrice: 95, priceSource: '报价单' }],
    ['the recent price, on a return', { isOffer: true, priceOrderKind: 0 }, saleReturn.lines, { unitPrice: 98 }],
    ['the party\'s price type', { applySupplyPrice: '9' }, SALE_LINE, { originalPrice: 100, discountRate: 90, unitPrice: 90 }],
    ['the line\'s own price type', {}, SALE_LINE, { unitPrice: 90, priceSource: '批发价' }],
  ])('is %s', (_, party, rules, expected) => {
    expect(box(party, rules)).toMatchObject(expected)
  })

  it('is scaled when it was agreed, whatever the lists say', () => {
    const units = getUnitListWithPrice(priced({ priceSource: '订单引入' }), { isOffer: true }, SALE_LINE)
    expect(units.map(({ originalPrice, unitPrice }) => [originalPrice, unitPrice])).toEqual([[5, 4.75], [30, 28.5], [120, 114]])
    expect(units[0].retailPrice).toBe(6)
  })
})

it('counts what goes out and what comes back by the rank of the units', () => {
  const lines = [line({ unitQuantity: 2, quantity: 48 }), line({ unitQuantity: -30, quantity: -30 }), line({ unitQuantity: 0, quantity: 0 })]
  expect(getGoodsAssistCount(lines)).toEqual({ sale: '2大', return: '1大1中' })
  expect(getSameGoodsAssistCount(lines)).toBe('3包')
  expect(getSameGoodsAssistCount([lines[2]])).toBe('0')
})
