import type { GoodsUnit, UnitType } from '@/api/goods'
import { calc } from '@/common/utils/calc'
import { BIG_TYPE, MID_TYPE, SMALL_TYPE } from './constants'

export type Measure = 'grossWeight' | 'volume'
export type UnitValue = 'barcode' | Measure

/** What each unit has of its own, with the label of its row. */
export const UNIT_VALUES: Record<UnitValue, string> = { barcode: '条码', grossWeight: '重量(kg)', volume: '体积(m³)' }

export const MEASURE = { decimal: 3, max: 99999.999 }

export const blankUnit = (): GoodsUnit => ({ unitType: SMALL_TYPE, convertRelation: 1, unitName: '', unitTypeId: '', barcode: '', grossWeight: '', volume: '' })

export const unitOf = (units: GoodsUnit[], type: UnitType) => units.find(({ unitType }) => unitType === type)

export const getUnitConvertRelation = (units: GoodsUnit[], type: UnitType) => unitOf(units, type)?.convertRelation

/** From the small one up, however the server lists them. */
export function bySize(units?: GoodsUnit[] | null): GoodsUnit[] {
  return ([SMALL_TYPE, MID_TYPE, BIG_TYPE] as const).flatMap(type => unitOf(units ?? [], type) ?? [])
}

/** The weight or volume of one unit gives those of the others. An emptied one changes nothing. */
export function unitConvertRelationCalculate(units: GoodsUnit[], type: UnitType, measure: Measure): void {
  const given = unitOf(units, type)
  if (!given || (given[measure] ?? '') === '')
    return
  const small = calc(given[measure]).div(given.convertRelation)
  for (const unit of units.filter(unit => unit !== given))
    unit[measure] = small.times(unit.convertRelation).toFixedNum(3)
}

/** Such as 1箱=24瓶, for each unit but the small one. */
export function conversions(units: GoodsUnit[]): string[] {
  const [small, ...bigger] = bySize(units)
  return bigger.map(({ unitName, convertRelation }) => `1${unitName}=${convertRelation}${small.unitName}`)
}

export function unitText(units: GoodsUnit[], separator: string): string {
  return [unitOf(units, SMALL_TYPE)?.unitName, ...conversions(units)].join(separator)
}

/** The value of each unit that has one, behind the unit's name. A line never breaks between name and value. */
export function valuesText(units: GoodsUnit[], field: UnitValue, separator = '  ;  '): string {
  return units.filter(unit => unit[field]).map(unit => `${unit.unitName}:\u00A0${unit[field]}`).join(separator)
}
