import type { DispatchBill } from '@/api/dispatch'
import type { StockLine } from '@/api/stockModel'
import { pick } from 'es-toolkit'

const HEADER = [
  'id',
  'billNo',
  'businessTime',
  'outWarehouseId',
  'inWarehouseId',
  'attachments',
  'allocateType',
  'handledBy',
  'departmentId',
  'summary',
  'remarks',
  'incomeExpenditureCode',
] as const

const LINE = [
  'id',
  'goodsId',
  'warehouseId',
  'unitType',
  'unitConvert',
  'unitPriceIsForward',
  'unitQuantity',
  'unitAssist',
  'unitPrice',
  'unitAmount',
  'quantity',
  'quantityAssist',
  'costPrice',
  'unitCostPrice',
  'costAmount',
  'remarks',
  'billManufactureDate',
  'isRealZero',
  'priceSource',
  'referenceUnitPrice',
  'referenceUnitAmount',
] as const

export function saveBody(bill: DispatchBill): Partial<DispatchBill> {
  return { ...pick(bill, HEADER), billDetail: bill.billDetail.map(line => pick(line, LINE) as StockLine) }
}
