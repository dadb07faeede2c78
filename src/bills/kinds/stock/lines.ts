import type { PricedUnit } from '../../lines/price'
import type { BatchQuantity, Num } from '@/api/bill'
import type { UnitEntry } from '@/api/goods'
import type { StockLine } from '@/api/stockModel'
import type { AssistQuantity } from '@/components/business/biz-assist-input/assist'
import { calc } from '@/common/utils/calc'
import { convertUnitAssist, getUnitInfo } from '@/common/utils/unit'
import { calcQuantity as calcSmallUnits, figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'

/** How the lines of one type of stock bill are worked out. Each step changes the line that it is given. */
export interface StockRules {
  /** Works out the line from a typed `unitQuantity`. */
  recount: (line: StockLine) => void
  /** Works out only the amounts: both quantities are set already, from several units or from batches. */
  revalue: (line: StockLine) => void
  changeUnit: (line: StockLine, unit: UnitEntry) => void
}

const UNIT_TYPE_NAMES = { 0: '小单位', 1: '大单位', 2: '中单位' }

/** The given rules, with `follow` after each step: for what else depends on the quantity. */
export function followedBy(rules: StockRules, follow: (line: StockLine) => void): StockRules {
  const then = <Rest extends unknown[]>(step: (line: StockLine, ...rest: Rest) => void) => (line: StockLine, ...rest: Rest) => {
    step(line, ...rest)
    follow(line)
  }
  return { recount: then(rules.recount), revalue: then(rules.revalue), changeUnit: then(rules.changeUnit) }
}

/** 0 is a quantity too. */
export function isTyped({ unitQuantity }: Pick<StockLine, 'unitQuantity'>): boolean {
  return unitQuantity !== '' && unitQuantity !== null && !Number.isNaN(Number(unitQuantity))
}

export function isNonZero({ unitQuantity }: Pick<StockLine, 'unitQuantity'>): boolean {
  return figure(unitQuantity) !== 0
}

/** The units for the unit picker, without prices: on a stock bill, `changeUnit` of its rules works out the price. */
export function unitsOf({ goodsDetail, unitPriceList }: StockLine): PricedUnit[] {
  const units = goodsDetail?.unitList?.length ? goodsDetail.unitList : unitPriceList ?? []
  return units.map(unit => ({ ...unit, unitConvert: unit.convertRelation }) as PricedUnit)
}

export function convertOf(line: StockLine): number {
  return figure(line.unitConvert) || (unitsOf(line).find(({ unitType }) => unitType === line.unitType)?.convertRelation ?? 1)
}

/** The typed number stays, and now counts in that unit. What the new unit doesn't have, a barcode say, goes with the old one. */
export function takeUnit(line: StockLine, { unitType, unitName, convertRelation, barcode, grossWeight, volume }: UnitEntry): void {
  const unit = { unitType, unitName, unitConvert: convertRelation, unitTypeName: UNIT_TYPE_NAMES[unitType], barcode, grossWeight, volume }
  Object.assign(line, { ...unit, quantity: '' })
}

/** The quantity in the line's own unit, worked out from its small units, to the nearest thousandth. */
export function inLineUnit(line: StockLine): number {
  return calc(figure(line.quantity)).div(convertOf(line)).toFixedNum(3)
}

export function spellQuantity(line: StockLine): void {
  const info = getUnitInfo(line)
  line.quantityAssist = isTyped(line) ? `${line.quantity}${info.smallUnit}` : ''
  line.unitAssist = isTyped(line) ? convertUnitAssist(line.quantity, info) : ''
}

/** Works out `quantity`, in small units, from the typed `unitQuantity`. If the line has both and they agree, they stay. */
export function calcQuantity(line: StockLine): void {
  if (isTyped(line)) {
    Object.assign(line, { unitQuantity: Number(line.unitQuantity), unitConvert: convertOf(line), quantity: line.quantity || '' })
    if (!line.quantity || inLineUnit(line) !== line.unitQuantity)
      calcSmallUnits(line, { emptyQuantity: 0 }, false)
  }
  else {
    Object.assign(line, { unitQuantity: '', quantity: 0 })
  }
  spellQuantity(line)
}

export function typeQuantity(line: StockLine, unitQuantity: Num, rules: StockRules): void {
  Object.assign(line, { unitQuantity, quantity: '' })
  rules.recount(line)
}

export function takeAssist(line: StockLine, quantities: AssistQuantity, rules: StockRules): void {
  Object.assign(line, quantities)
  rules.revalue(line)
}

export function noteBatches(line: StockLine, batches: BatchQuantity[]): void {
  Object.assign(line, { batchQuantity: line.unitQuantity, billManufactureDate: batches, manufactureDate: batches[0]?.manufactureDate ?? '' })
}

/** The line's quantity becomes the sum of its batches. Without batches it stays as it is, and the oldest goods leave first. */
export function takeBatches(line: StockLine, batches: BatchQuantity[], rules: StockRules): void {
  noteBatches(line, batches)
  const total = sumOf(batches.map(({ quantity }) => quantity))
  if (!batches.length || total === figure(line.quantity))
    return
  line.quantity = total
  line.unitQuantity = inLineUnit(line)
  spellQuantity(line)
  rules.revalue(line)
}

export const NO_BATCHES = { manufactureDate: '', billManufactureDate: [] }

/** The lines of a bill are never changed, only replaced: a row is drawn anew only when it gets another line object. */
export function edited(line: StockLine, edit: (copy: StockLine) => void): StockLine {
  const copy = { ...line }
  edit(copy)
  return copy
}

/** Each fresh line takes the place of the one with the same id, or goes to the end. */
export function withLines(lines: StockLine[], fresh: StockLine[]): StockLine[] {
  return [...new Map([...lines, ...fresh].map(line => [line.id, line])).values()]
}

export function goodsIdsOf(lines: StockLine[]): Set<string> {
  return new Set(lines.map(({ goodsId }) => goodsId))
}

/** To the cent. */
export function totalOf(lines: StockLine[], field: 'unitAmount' | 'costAmount' | 'referenceUnitAmount'): number {
  return sumInCents(lines.map(line => line[field]))
}

export function amountAt(price: Num | undefined, { unitQuantity }: StockLine): number {
  return calc(figure(price)).times(figure(unitQuantity)).to2()
}
