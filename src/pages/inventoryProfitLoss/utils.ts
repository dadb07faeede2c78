import type { UnitEntry } from '@/api/goods'
import type { StockLine } from '@/api/stockModel'
import type { StockRules } from '@/bills/kinds/stock/lines'
import { amountAt, calcQuantity, takeUnit } from '@/bills/kinds/stock/lines'
import { calcCost, figure } from '@/bills/lines/calculation'
import { inOtherUnit } from '@/bills/lines/price'
import { calc } from '@/common/utils/calc'

export const isGain = ({ unitQuantity }: Pick<StockLine, 'unitQuantity'>) => figure(unitQuantity) > 0
export const isLoss = ({ unitQuantity }: StockLine) => figure(unitQuantity) < 0

/** The lines of a switch: 0 all, 1 gains, 2 losses. */
export function shownLines(lines: StockLine[], side: number): StockLine[] {
  return side ? lines.filter(side === 1 ? isGain : isLoss) : lines
}

function revalue(line: StockLine) {
  calcCost(line)
  line.unitAmount = amountAt(line.unitPrice, line)
  line.unitPriceIsForward = true
}

function rulesOf(valued: StockRules['revalue'], priceDecimals: number): StockRules {
  function recount(line: StockLine) {
    calcQuantity(line)
    valued(line)
  }
  function changeUnit(line: StockLine, unit: UnitEntry) {
    takeUnit(line, unit)
    line.unitPrice = calc(figure(line.costPrice)).times(unit.convertRelation).toFixedNum(priceDecimals)
    recount(line)
  }
  return { recount, revalue: valued, changeUnit }
}

export const profitLossRules = rulesOf(revalue, 4)

/** On the page where goods are chosen, a line's amount is worked out from its small units, and the price of a unit is rounded to cents. */
export const rowRules = rulesOf((line) => {
  revalue(line)
  line.unitAmount = line.costAmount
}, 2)

/** Values a line at what its goods cost now. */
export function calcByCostPrice(line: StockLine): void {
  line.unitPrice = inOtherUnit(line.costPrice, 1, line.unitConvert)
  revalue(line)
}
