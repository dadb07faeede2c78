import type { StockReportRow } from '@/api/stockReport'
import { expect, it } from 'vitest'
import { batchTotal } from './stock'

const UNITS = { bigUnit: '箱', bigUnitConvert: 60, middleUnit: '包', middleUnitConvert: 10, smallUnit: '小包' }

it.each([
  [['1箱5小包', '8小包'], '1箱1包3小包'],
  [['5包', '1包9小包'], '1箱9小包'],
  [['1箱', '-1箱'], ''],
  [['-1箱-2小包', '1小包'], '-1箱-1小包'],
])('batches of %j come to %j', (batches, total) => {
  expect(batchTotal(batches.map(availableStockQuantityAssist => ({ ...UNITS, availableStockQuantityAssist }) as StockReportRow))).toBe(total)
})

it('reads units whose names have figures in them', () => {
  const units = { bigUnit: '箱(24)', bigUnitConvert: 24, smallUnit: '500ml瓶' }
  const rows = ['2箱(24)5500ml瓶', '-1箱(24)'].map(availableStockQuantityAssist => ({ ...units, availableStockQuantityAssist }) as StockReportRow)
  expect(batchTotal(rows)).toBe('1箱(24)5500ml瓶')
})
