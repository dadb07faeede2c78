import { describe, expect, it } from 'vitest'
import { convertMultiUnit, convertSmallUnitQuantity, convertUnitAssist, getUnitInfo } from './unit'

const biscuits = getUnitInfo({
  goodsDetail: {
    unitList: [
      { unitType: 0, unitName: '个', convertRelation: 1 },
      { unitType: '2', unitName: '包', convertRelation: 6 },
      { unitType: 1, unitName: '箱', convertRelation: 24 },
    ],
  },
})
const apples = getUnitInfo({
  baseInfo: { isPackingRation: true },
  unitList: [{ unitType: 0, unitName: '千克', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 10 }],
})
const unknown = getUnitInfo({})

describe('units of a goods', () => {
  it.each([
    [39, biscuits, '1箱2包3个'],
    ['48', biscuits, '2箱'],
    [-39, biscuits, '-1箱-2包-3个'],
    [0, biscuits, '0个'],
    ['', biscuits, '个'],
    [12.345, apples, '1箱2.345千克'],
    [7, unknown, '7'],
  ])('say %s as people do', (quantity, info, text) => {
    expect(convertUnitAssist(quantity, info)).toBe(text)
  })

  it.each([
    [{ bigUnitQuantity: 1, middleUnitQuantity: '2', smallUnitQuantity: 3 }, biscuits, 39],
    [{ bigUnitQuantity: 1, middleUnitQuantity: 2, smallUnitQuantity: 0.4 }, biscuits, 37],
    [{ bigUnitQuantity: 1, smallUnitQuantity: 0.0004 }, apples, 10.001],
    [{ bigUnitQuantity: '', smallUnitQuantity: '-5' }, biscuits, -5],
  ])('add %o up', (parts, info, quantity) => {
    expect(convertSmallUnitQuantity(parts, info)).toBe(quantity)
  })

  it('split without loss', () => {
    for (const quantity of [-100, -23, 5, 24, 143])
      expect(convertSmallUnitQuantity(convertMultiUnit(quantity, biscuits), biscuits)).toBe(quantity)
  })
})
