import type { GoodsUnit, UnitType } from '@/api/goods'
import type { PriceType } from '@/api/priceType'
import { expect, it } from 'vitest'
import { handlePriceList } from './addEdit/model'
import { calculateCustomPrices, marginText, multiUnitcalculatePrices, rowOf } from './prices'
import { unitConvertRelationCalculate } from './units'

function unitsOf(...conversions: number[]): GoodsUnit[] {
  const types: UnitType[] = conversions.length === 2 ? [0, 2, 1] : [0, 1]
  return [1, ...conversions].map((convertRelation, index) => ({ unitType: types[index], unitName: '', unitTypeId: '', convertRelation }))
}

function formula([mathExprOperator, mathExprValue, unitPriceCalculationRule, piecePriceCalculationRule]: number[]) {
  return { mathExprOperator, mathExprValue, unitPriceCalculationRule, piecePriceCalculationRule }
}

const wholesale: PriceType = { id: 'w', name: '批发价', isFixed: true, fixedPricetypeId: '3' }
const retail: PriceType = { id: 'r', name: '参考零售价', isFixed: true, fixedPricetypeId: '4' }

it.each([
  [10, 20, 1, 2, -10],
  [7.25, 1, 2, 1, '7.3'],
  [7, undefined, 0, 1, '7.0'],
  [2.5, 0, 0, 0, 3],
  [0, 2.5, 1, 0, -2],
  [10, 3, 3, 4, 3.3333],
  [10, 0, 3, 2, ''],
])('works out %s with operand %s, operator %s and rule %s as %j', (base, operand, operator, rule, price) => {
  expect(calculateCustomPrices(base, operand, operator, rule)).toBe(price)
})

it.each([
  { conversions: [6, 24], own: [0, 0.5, 2, 0], type: wholesale, unit: 0, typed: 10, prices: [10, 60, 240], owns: [10.5, 63, 252] },
  { conversions: [6, 24], own: [0, 0.5, 2, 0], type: wholesale, unit: 1, typed: 240, prices: [10, 60, 240], owns: [10.5, 63, 252] },
  { conversions: [12], own: [1, 20, 2, 2], type: wholesale, unit: 0, typed: 10, prices: [10, 120], owns: [0, 0] },
  { conversions: [12], own: [2, 1, 2, 4], type: wholesale, unit: 1, typed: 100, prices: [8.3333, 100], owns: [8.33, 100] },
  { conversions: [12], own: [2, 1, 2, 4], type: { ...wholesale, ...formula([2, 1, 1, 0]) }, unit: 1, typed: 100.4, prices: ['8.4', 100], owns: [8.37, 100.4] },
  { conversions: [3], own: [2, 1, 2, 2], type: retail, unit: 1, typed: 10, prices: [3.3333, 10], owns: ['', ''] },
])('$type.name $typed in unit $unit of $conversions gives $prices, and by $own $owns', ({ conversions, own, type, unit, typed, prices, owns }) => {
  const units = unitsOf(...conversions)
  const rows = handlePriceList([type, { id: 'o', name: '团购价', isFixed: false, ...formula(own) }], units)
  multiUnitcalculatePrices(Object.assign(rowOf(rows, type, unit as UnitType)!, { price: typed }), units, rows)
  expect(rows.map(({ price }) => price)).toEqual([...prices, ...owns])
})

it.each([[10, 8, '20%'], [3, 2, '33.33%'], [10, 12, '-20%'], [0, 8, ''], [10, '', '']])('gives %s on %j the margin %j', (price, base, text) => {
  expect(marginText(price, base)).toBe(text)
})

it.each([
  { conversions: [3.5], unit: 0, typed: 0.125, weights: [0.125, 0.438] },
  { conversions: [6, 24], unit: 1, typed: 1, weights: [0.042, 0.25, 1] },
  { conversions: [6, 24], unit: 2, typed: 12, weights: [2, 12, 48] },
])('spreads $typed kg in unit $unit of $conversions, in whatever order the units stand', ({ conversions, unit, typed, weights }) => {
  const units = unitsOf(...conversions)
  units.find(({ unitType }) => unitType === unit)!.grossWeight = typed
  unitConvertRelationCalculate([...units].reverse(), unit as UnitType, 'grossWeight')
  expect(units.map(({ grossWeight }) => grossWeight)).toEqual(weights)
})
