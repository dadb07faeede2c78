import type { ProfitLossBill } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import type { InProgress } from '@/bills/kinds/stock/inProgress'
import { pick } from 'es-toolkit'
import { figure } from '@/bills/lines/calculation'
import { withEnteredBatches } from '@/bills/lines/rules'
import { calc } from '@/common/utils/calc'
import { bearersOf, financeOf } from './finance'

export function saveBody({ loadedAs, ...bill }: InProgress<ProfitLossBill>): ProfitLossBill {
  return {
    ...bill,
    billDetail: bill.billDetail.map((line, index) =>
      ({ ...line, sortValue: index + 1, costAmount: calc(figure(line.unitQuantity)).times(figure(line.unitPrice)).to4() })),
    gainLossFinance: financeOf(bill.billDetail, bearersOf(bill)),
  }
}

const CHANGED = ['billNo', 'businessTime', 'attachments', 'departmentId', 'handledBy', 'remarks', 'summary', 'warehouseId'] as const
const CHANGED_LINE = ['goodsId', 'unitType', 'unitQuantity', 'quantity', 'unitPrice', 'unitAmount', 'billManufactureDate', 'remarks'] as const

/** All that the user can change: two versions of a bill are compared by this. The rest of what is sent changes when the bill is first saved. */
export function changeable(bill: ProfitLossBill): object {
  return { ...pick(bill, CHANGED), gainLossFinance: bearersOf(bill), billDetail: bill.billDetail.map(line => withEnteredBatches(pick(line, CHANGED_LINE))) }
}

const FROM_COUNT = { dataSourceType: '40', dataSourceTypeName: '由盘点单生成', isValidBatch: false }

const HEADER = ['attachments', 'departmentId', 'handledBy', 'isWarehouseMulti', 'remarks', 'summary', 'warehouseId'] as const

const LINE = [
  'costAmount',
  'costPrice',
  'goodsId',
  'quantity',
  'quantityAssist',
  'remarks',
  'unitAssist',
  'unitConvert',
  'unitPrice',
  'unitQuantity',
  'unitType',
  'warehouseId',
  'warehouseName',
  'unitAmount',
] as const

/** A new bill with the differences that a comparison has found. Its lines get their ids from the server. */
export function generatedBody(created: ProfitLossBill, comparison: ProfitLossBill): ProfitLossBill {
  return {
    ...created,
    ...pick(comparison, HEADER),
    ...FROM_COUNT,
    dataSourceId: comparison.id,
    billDetail: comparison.billDetail.map((line, index) => ({ ...pick(line, LINE), sortValue: index + 1 }) as StockLine),
    gainLossFinance: financeOf(comparison.billDetail),
  }
}
