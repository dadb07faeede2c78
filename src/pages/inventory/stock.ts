import type { StockReportRow } from '@/api/stockReport'
import { pick } from 'es-toolkit'
import { sumOf } from '@/bills/lines/sum'
import { convertUnitAssist, smallUnitsIn } from '@/common/utils/unit'

/** Page size of a report task: one page holds the whole report. */
export const ALL_ROWS = 999_999

/** Asks for what has an available stock other than 0. */
export const NOT_ZERO = { availableStockStates: '6' }

export const HIDDEN_COST = '***'

/** A quantity in its units, and in small ones where that says more: 1箱2瓶=26瓶. */
export function quantityText(quantity: number, inUnits: string | undefined, smallUnit: string): string {
  const inSmall = `${quantity}${smallUnit}`
  return `${inUnits || '0'}${quantity && inSmall !== inUnits ? `=${inSmall}` : ''}`
}

export function freshnessOf({ isAdventGoods, isExpiration }: StockReportRow): { text: string, color?: string } {
  const states: Record<string, { text: string, color?: string }> = {
    是否: { text: '临期', color: 'var(--warning)' },
    否是: { text: '过期', color: 'var(--danger)' },
    是是: { text: '过期', color: 'var(--danger)' },
    否否: { text: '正常' },
  }
  return states[`${isAdventGoods}${isExpiration}`] ?? { text: '' }
}

/** What the batches of one goods come to; nothing for 0. */
export function batchTotal(rows: StockReportRow[]): string {
  const total = sumOf(rows.map(row => smallUnitsIn(row.availableStockQuantityAssist, row)))
  return total ? convertUnitAssist(total, { ...pick(rows[0], ['smallUnit', 'middleUnit', 'middleUnitConvert', 'bigUnit', 'bigUnitConvert']), isPackingRation: false }) : ''
}

/** The rows of each warehouse. The warehouses keep the order in which they first appear. */
export function byWarehouse(rows: StockReportRow[]) {
  return [...new Set(rows.map(({ warehouseName }) => warehouseName))].map((name) => {
    const list = rows.filter(({ warehouseName }) => warehouseName === name)
    return { name, list, total: batchTotal(list) }
  })
}
