import type { Num } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import type { UnitAssistQuantity, UnitInfo, UnitSource } from '@/common/utils/unit'
import { calc } from '@/common/utils/calc'
import { convertMultiUnit, convertSmallUnitQuantity, convertUnitAssist, getUnitInfo } from '@/common/utils/unit'

/** The line whose quantity is entered. */
export type CountedLine = UnitSource & { unitType?: UnitType, unitQuantity?: Num, quantity?: Num }

export interface AssistQuantity {
  /** In the line's own unit. */
  unitQuantity: number
  unitAssist: string
  /** In small units. */
  quantity: number
  quantityAssist: string
}

function convertOf(unitType: UnitType | undefined, { middleUnitConvert, bigUnitConvert }: UnitInfo): number {
  return { 0: 1, 1: bigUnitConvert, 2: middleUnitConvert }[unitType ?? 0] || 1
}

/** What the line holds now, split over its units. */
export function splitLine(line: CountedLine): UnitAssistQuantity {
  const info = getUnitInfo(line)
  const quantity = Number(line.quantity) || calc(Number(line.unitQuantity) || 0).times(convertOf(line.unitType, info)).toNum()
  return convertMultiUnit(quantity, info)
}

export function joinUnits(parts: UnitAssistQuantity, line: CountedLine): AssistQuantity {
  const info = getUnitInfo(line)
  const quantity = convertSmallUnitQuantity(parts, info)
  return {
    unitQuantity: calc(quantity).div(convertOf(line.unitType, info)).toFixedNum(3),
    unitAssist: convertUnitAssist(quantity, info),
    quantity,
    quantityAssist: `${quantity}${info.smallUnit}`,
  }
}

/** One amount decides the sign of the others: true for above zero, false for below, '' while all are empty. */
export function signOf(parts: UnitAssistQuantity): boolean | '' {
  const entered = Object.values(parts).filter(part => part && part !== '0')
  return entered.length ? entered.some(part => Number(part) > 0) : ''
}
