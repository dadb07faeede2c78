import type { BatchQuantity } from '@/api/billModel'
import type { StockBatch } from '@/api/goods'
import type { UnitAssistQuantity, UnitInfo } from '@/common/utils/unit'
import type { BatchRequest } from '@/components/business/biz-batch-select/request'
import { groupBy } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { convertMultiUnit, convertSmallUnitQuantity, convertUnitAssist } from '@/common/utils/unit'

/** A production date with the quantity that is typed for it. */
export interface BatchRow {
  manufactureDate: string
  parts: UnitAssistQuantity
  /** The stock with this production date, as text. */
  held?: string
}

export function emptyRow(): BatchRow {
  return { manufactureDate: '', parts: {} }
}

function splitRow({ manufactureDate, quantity }: BatchQuantity, units: UnitInfo): BatchRow {
  return { manufactureDate, parts: convertMultiUnit(quantity, units) }
}

/** Rows in which the user enters any production date. They begin with the batches that the line has already. */
export function enteredRows(earlier: BatchQuantity[] = [], units: UnitInfo): BatchRow[] {
  return earlier.length ? earlier.map(batch => splitRow(batch, units)) : [emptyRow()]
}

/** A row for each batch in stock, with the quantity that the line has of it. Batches of the line that are no longer in stock are dropped. */
export function stockRows(stock: StockBatch[], earlier: BatchQuantity[] = [], units: UnitInfo): BatchRow[] {
  const chosen = new Map(earlier.map(batch => [batch.manufactureDate, splitRow(batch, units).parts]))
  return stock.map(({ manufactureDate, availableStockQtyAssist }) => {
    const parts = chosen.get(manufactureDate) ?? {}
    chosen.delete(manufactureDate)
    return { manufactureDate, parts, held: availableStockQtyAssist }
  })
}

/** If the line's quantity is negative, so are its batches: the user needn't type the minus. */
export function quantitiesOf(rows: BatchRow[], units: UnitInfo, isNegative = false): BatchQuantity[] {
  return rows.map(({ manufactureDate, parts }) => {
    const typed = convertSmallUnitQuantity(parts, units)
    return { manufactureDate, quantity: isNegative && typed > 0 ? -typed : typed }
  })
}

export function sumOf(batches: BatchQuantity[]): number {
  return batches.reduce((sum, { quantity }) => sum.plus(quantity), calc(0)).toNum()
}

/** Why a date's quantity goes beyond what is allowed for it. */
function excess(date: string, quantity: number, allowed: number | undefined, units: UnitInfo): string | undefined {
  if (allowed === undefined)
    return `批次【${date}】不在有效范围内`
  const isIncoming = allowed > 0
  if (isIncoming ? quantity < 0 : quantity > 0)
    return `批次【${date}】的合计数量不能${isIncoming ? '小于' : '大于'}0`
  if (Math.abs(quantity) > Math.abs(allowed))
    return `批次【${date}】的合计数量不能超过${convertUnitAssist(allowed, units)}`
}

/** Why the batches can't be handed back, as the user reads it. */
export function objectionTo(
  batches: BatchQuantity[],
  { good, stockIn, isSumQuantity, validateData }: BatchRequest,
  units: UnitInfo,
): string | undefined {
  if (stockIn) {
    if (batches.some(({ manufactureDate, quantity }) => !manufactureDate || !quantity))
      return '批次信息未填写完整'
    if (validateData.length) {
      for (const [date, entered] of Object.entries(groupBy(batches, ({ manufactureDate }) => manufactureDate))) {
        const allowed = validateData.find(({ manufactureDate }) => manufactureDate === date)?.quantity
        const objection = excess(date, sumOf(entered), allowed, units)
        if (objection)
          return objection
      }
    }
  }
  if (Number(good.unitQuantity) < 0 && batches.some(({ quantity }) => quantity > 0))
    return '指定批次数量均不能大于0'
  if (isSumQuantity && sumOf(batches) !== Number(good.quantity))
    return '批次数量合计必须与开单数量一致'
}
