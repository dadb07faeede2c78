import type { CalcInput } from './calc'
import { escapeRegExp } from 'es-toolkit'
import { AWAY_FROM_ZERO, calc, TOWARD_ZERO } from './calc'

interface Unit {
  unitType: number | string
  unitName?: string
  convertRelation?: number
  volume?: number
  grossWeight?: number
  barcode?: string
}

interface GoodsUnits {
  unitList?: Unit[]
  baseInfo?: { isPackingRation?: boolean }
  isPackingRation?: boolean
}

/** A goods record, or a bill line that carries one. */
export type UnitSource = GoodsUnits & { goodsDetail?: GoodsUnits }

type Measures = Pick<Unit, 'volume' | 'grossWeight' | 'barcode'>

/** The units of a goods. Quantities are counted in the small unit; the `Convert` fields say how many of it a bigger unit holds. */
export interface UnitInfo {
  /** Sold by measure: the small unit has decimals. */
  isPackingRation: boolean
  smallUnit: string
  middleUnit?: string
  middleUnitConvert?: number
  bigUnit?: string
  bigUnitConvert?: number
  /** The measures of each unit, by its type. */
  [unitType: number]: Measures
}

/** A quantity split over the units. Each part carries the sign of the whole. */
export interface UnitAssistQuantity {
  bigUnitQuantity?: number | string
  middleUnitQuantity?: number | string
  smallUnitQuantity?: number | string
}

export const SMALL = 0 as const
export const BIG = 1 as const
const MIDDLE = 2

/** Decimals of a quantity. There are half boxes, but no half bottles. */
export function quantityDecimals(isPackingRation = false, unitType: number = SMALL): number {
  return isPackingRation || unitType !== SMALL ? 3 : 0
}

export function getUnitInfo(source: UnitSource): UnitInfo {
  const { goodsDetail } = source
  const info: UnitInfo = {
    isPackingRation: goodsDetail?.baseInfo?.isPackingRation ?? source.baseInfo?.isPackingRation ?? source.isPackingRation ?? false,
    smallUnit: '',
  }
  for (const { unitType, unitName = '', convertRelation, volume, grossWeight, barcode } of goodsDetail?.unitList ?? source.unitList ?? []) {
    const type = Number(unitType)
    info[type] = { volume, grossWeight, barcode }
    if (type === SMALL)
      info.smallUnit = unitName
    if (type === MIDDLE)
      Object.assign(info, { middleUnit: unitName, middleUnitConvert: convertRelation })
    if (type === BIG)
      Object.assign(info, { bigUnit: unitName, bigUnitConvert: convertRelation })
  }
  return info
}

/** Splits a quantity in small units: 39 个 are 1 箱 of 24, 2 包 of 6 and 3 个. */
export function convertMultiUnit(quantity: CalcInput, { bigUnitConvert, middleUnitConvert }: UnitInfo) {
  const parts: { bigUnitQuantity?: number, middleUnitQuantity?: number, smallUnitQuantity: number } = { smallUnitQuantity: 0 }
  let rest = calc(quantity || 0)
  if (bigUnitConvert) {
    parts.bigUnitQuantity = rest.div(bigUnitConvert).toFixedNum(0, TOWARD_ZERO)
    rest = rest.mod(bigUnitConvert)
  }
  if (middleUnitConvert) {
    parts.middleUnitQuantity = rest.div(middleUnitConvert).toFixedNum(0, TOWARD_ZERO)
    rest = rest.mod(middleUnitConvert)
  }
  parts.smallUnitQuantity = rest.toNum()
  return parts
}

/** Writes a quantity in small units as people say it: 1箱2包3个. */
export function convertUnitAssist(quantity: CalcInput, info: UnitInfo, decimals?: number): string {
  if (!Number(quantity))
    return `${quantity ?? ''}${info.smallUnit}`
  const { bigUnitQuantity, middleUnitQuantity, smallUnitQuantity } = convertMultiUnit(quantity, info)
  const write = (part = 0, unit = '') => part ? `${calc(part).toFixed(decimals)}${unit}` : ''
  return write(bigUnitQuantity, info.bigUnit) + write(middleUnitQuantity, info.middleUnit) + write(smallUnitQuantity, info.smallUnit)
}

type UnitNames = Pick<UnitInfo, 'smallUnit' | 'middleUnit' | 'middleUnitConvert' | 'bigUnit' | 'bigUnitConvert'>

/** Reads "1箱2小包" as small units. A name may have figures in it: 箱(24). */
export function smallUnitsIn(text = '', { bigUnit, middleUnit, smallUnit, bigUnitConvert, middleUnitConvert }: UnitNames): number {
  const units = [[bigUnit, bigUnitConvert], [middleUnit, middleUnitConvert], [smallUnit, 1]] as const
  let rest = text
  let total = calc(0)
  for (const [name, convert] of units) {
    const [part = '', count = 0] = (name && new RegExp(`^(-?[\\d.]+)${escapeRegExp(name)}(?=-?\\d|$)`).exec(rest)) || []
    rest = rest.slice(part.length)
    total = calc(count).times(convert || 0).plus(total)
  }
  return total.toNum()
}

/** Adds a split quantity up again. What doesn't fit the small unit's decimals is rounded up. */
export function convertSmallUnitQuantity(parts: UnitAssistQuantity, info: UnitInfo): number {
  const decimals = quantityDecimals(info.isPackingRation)
  const add = (total: number, part: CalcInput, convert: number | undefined) =>
    Number(part) && convert ? calc(part).times(convert).plus(total).toFixedNum(decimals, AWAY_FROM_ZERO) : total
  const big = add(0, parts.bigUnitQuantity, info.bigUnitConvert)
  return add(add(big, parts.middleUnitQuantity, info.middleUnitConvert), parts.smallUnitQuantity, 1)
}
