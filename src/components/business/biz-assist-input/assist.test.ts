import type { CountedLine } from './assist'
import type { UnitAssistQuantity } from '@/common/utils/unit'
import { expect, it } from 'vitest'
import { joinUnits, signOf, splitLine } from './assist'

const unitList = [
  { unitType: 0, unitName: '瓶', convertRelation: 1 },
  { unitType: 2, unitName: '盒', convertRelation: 6 },
  { unitType: 1, unitName: '箱', convertRelation: 24 },
]
const line = (fields: Partial<CountedLine>): CountedLine => ({ unitList, ...fields })
function units(big: number | string, middle: number | string, small: number | string): UnitAssistQuantity {
  return { bigUnitQuantity: big, middleUnitQuantity: middle, smallUnitQuantity: small }
}

it.each<[Partial<CountedLine>, UnitAssistQuantity]>([
  [{ unitType: 1, unitQuantity: 2.5, quantity: 60 }, units(2, 2, 0)],
  [{ unitType: 2, unitQuantity: 5 }, units(1, 1, 0)],
  [{ unitType: 0, unitQuantity: -30, quantity: -30 }, units(-1, -1, 0)],
  [{ unitType: 1, unitQuantity: '', quantity: '' }, units(0, 0, 0)],
])('opens with what %j holds', (fields, split) => {
  expect(splitLine(line(fields))).toEqual(split)
})

it('counts what was typed in the line\'s own unit', () => {
  expect(joinUnits(units('1', '1', '3'), line({ unitType: 1 })))
    .toEqual({ unitQuantity: 1.375, unitAssist: '1箱1盒3瓶', quantity: 33, quantityAssist: '33瓶' })
  expect(joinUnits(units('0.3', '', ''), line({ unitType: 0 }))).toMatchObject({ unitQuantity: 8, quantity: 8 })
})

it('lets one amount decide the sign of the others', () => {
  expect([units('', 0, ''), units('', 2, ''), units('-', '', ''), units(-1, 0, 0)].map(signOf)).toEqual(['', true, false, false])
})
