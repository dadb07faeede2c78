import type { UnitEntry } from '@/api/goods'
import type { StockLine } from '@/api/stockModel'
import type { StockRules } from '@/bills/kinds/stock/lines'
import { amountAt, calcQuantity, convertOf, edited, inLineUnit, isTyped, spellQuantity, takeUnit } from '@/bills/kinds/stock/lines'
import { inOtherUnit } from '@/bills/lines/price'
import { sumOf } from '@/bills/lines/sum'
import { localId } from '@/common/utils/ids'

function revalue(line: StockLine) {
  line.unitAmount = isTyped(line) ? amountAt(line.unitPrice, line) : ''
}

function recount(line: StockLine) {
  calcQuantity(line)
  // To the nearest thousandth: `calcQuantity` rounds up, so that a third of a box would read 0.334.
  if (isTyped(line))
    line.unitQuantity = inLineUnit(line)
  revalue(line)
}

function changeUnit(line: StockLine, unit: UnitEntry) {
  line.unitPrice = inOtherUnit(line.unitPrice, convertOf(line), unit.convertRelation)
  takeUnit(line, unit)
  recount(line)
}

export const countRules: StockRules = { recount, revalue, changeUnit }

/** The counted line with one more scan. It keeps its unit, and is added up in small units, which stay exact. */
export function raised(line: StockLine, scanned: StockLine): StockLine {
  return edited({ ...line, goodsDetail: scanned.goodsDetail }, (sum) => {
    sum.quantity = sumOf([line.quantity, scanned.quantity])
    sum.unitQuantity = inLineUnit(sum)
    spellQuantity(sum)
    revalue(sum)
  })
}

/** `costPrice` is per small unit. The line's price stays as it was counted. */
export function atCost(line: StockLine, costPrice: number): StockLine {
  const perUnit = inOtherUnit(costPrice, 1, convertOf(line))
  return { ...line, costPrice: perUnit, unitAmount: amountAt(perUnit, line) }
}

/** Of goods that lie in the warehouse and weren't counted yet. */
export function uncountedLine(record: StockLine): StockLine {
  const blank = { unitQuantity: '', quantity: '', unitAssist: '', unitAmount: '' }
  return { ...record, ...blank, id: record.id || record.goodsId, unitType: 0, unitConvert: 1, unitName: record.smallUnit ?? '', unitPrice: record.costPrice }
}

/** The line's id is only for the phone: each save sends all lines under new ids from the server. */
export function newLine(line: StockLine): StockLine {
  return { ...line, id: localId() }
}
