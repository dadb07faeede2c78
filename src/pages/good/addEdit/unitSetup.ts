import type { Figure, GoodsUnit, UnitType } from '@/api/goods'
import { BIG_TYPE, MID_TYPE, SMALL_TYPE } from '../constants'
import { unitOf } from '../units'

/** The units as the popup edits them: each a name, with its entry in the word list. */
interface UnitSetup {
  smallUnit: string
  smallUnitId: string
  middleUnit: string
  middleUnitId: string
  middleUnitConvertRelation: Figure
  bigUnit: string
  bigUnitId: string
  bigUnitConvertRelation: Figure
  defaultSaleUnit: UnitType | ''
  /** The name of that unit, not its id. */
  defaultSaleUnitId: string
}

export function handleEditUnitListData(units: GoodsUnit[], defaultSaleUnit: UnitType | ''): UnitSetup {
  const [small, middle, big] = ([SMALL_TYPE, MID_TYPE, BIG_TYPE] as const).map(type => unitOf(units, type))
  const forSale = units.find(({ unitType }) => String(unitType) === String(defaultSaleUnit))
  return {
    smallUnit: small?.unitName ?? '',
    smallUnitId: small?.unitTypeId ?? '',
    middleUnit: middle?.unitName ?? '',
    middleUnitId: middle?.unitTypeId ?? '',
    middleUnitConvertRelation: middle?.convertRelation ?? '',
    bigUnit: big?.unitName ?? '',
    bigUnitId: big?.unitTypeId ?? '',
    bigUnitConvertRelation: big?.convertRelation ?? '',
    defaultSaleUnit: forSale?.unitType ?? '',
    defaultSaleUnitId: forSale?.unitName ?? '',
  }
}

/** As many units as `count` says, from the small one up. Two are the small and the big one. */
export function handleSaveUnitListData(setup: UnitSetup, count: number): GoodsUnit[] {
  const small: GoodsUnit = { unitType: SMALL_TYPE, unitName: setup.smallUnit, unitTypeId: setup.smallUnitId, convertRelation: 1 }
  const middle: GoodsUnit = { unitType: MID_TYPE, unitName: setup.middleUnit, unitTypeId: setup.middleUnitId, convertRelation: Number(setup.middleUnitConvertRelation) }
  const big: GoodsUnit = { unitType: BIG_TYPE, unitName: setup.bigUnit, unitTypeId: setup.bigUnitId, convertRelation: Number(setup.bigUnitConvertRelation) }
  return [[small], [small, big], [small, middle, big]][count - 1] ?? []
}

export const isComplete = (units: GoodsUnit[]) => units.every(({ unitTypeId, convertRelation }) => unitTypeId && convertRelation >= 1)
