import type { GoodsLine } from '../../line-editor/editing'
import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { objectionTo } from '../../line-editor/checks'
import { takeBatches } from '../../line-editor/rules'
import { moveToWarehouse } from '../../trade/warehouse'
import { returnEditing } from './editing'
import { saleReturn } from './trade'

const DATED = { isEnableExpiration: true, manufactureDate: '2024-01-01', billManufactureDate: [{ manufactureDate: '2024-01-01', quantity: 6 }] }

const line: GoodsLine = {
  id: '1',
  goodsId: 'beer',
  goodsDetail: { baseInfo: {}, unitList: [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 12 }] },
  warehouseId: 'car',
  unitType: 1,
  unitConvert: 12,
  unitQuantity: 0.5,
  quantity: 6,
  unitAssist: '6瓶',
  unitPrice: 200,
  saleAmount: 100,
  returnReason: '临期',
}

it('sends each line into its own warehouse, and takes fees and odd amount off all of them', () => {
  const billDetail = [line, { ...line, id: '2', warehouseId: 'shop', saleAmount: -20 }]
  const bill = { warehouseId: 'depot', billDetail, billAssist: [{ assistType: 3, costAmount: 10 }], eraseOddAmount: '0.5' } as Bill
  expect(saleReturn.body(bill)).toMatchObject({ receivableAmount: 69.5, billDetail: [{ warehouseId: 'car' }, { warehouseId: 'shop' }] })
})

it('keeps the entered dates in another warehouse', async () => {
  device.onRequest = () => accepted([])
  const bill = { billDetail: [{ ...line, ...DATED }] } as Bill
  await moveToWarehouse(bill, { id: 'depot', name: '主仓库' }, saleReturn)
  expect(bill.billDetail).toMatchObject([{ warehouseId: 'depot', ...DATED }])
})

it.each<[Partial<GoodsLine>, string, string]>([
  [{ canReturnQuantity: 6 }, 'unitQuantity', ''],
  [{ canReturnQuantity: 5 }, 'unitQuantity', '数量不能超过已发货数量'],
  [{ canReturnQuantity: 0 }, 'unitQuantity', '数量不能超过已发货数量'],
  [{ isEnableExpiration: true }, 'manufactureDate', '请录入批次'],
  [{ returnReason: '' }, 'returnReason', '请选择退货原因'],
])('a line with %o is told of its %s: "%s"', (fields, field, text) => {
  const edited = { ...line, ...fields }
  expect(objectionTo(field, { line: edited }, edited, saleReturn.lines, returnEditing)).toBe(text)
})

it('asks the sale how much is left by now', async () => {
  device.onRequest = () => accepted({ billDetail: [{ ...line, id: 'sold', quantity: 24, returnedQuantity: 4 }] })
  expect(await returnEditing.limit!({} as Bill, { ...line, billRelationId: 'sale', busiOrderGoodsId: 'sold' }))
    .toMatchObject({ canReturnQuantity: 20, shippableQuantityUnit: '1箱8瓶', deal: { unitPrice: 200, unitConvert: 12 } })
})

it('reads batches back away from zero', () => {
  const edited = { ...line }
  takeBatches(edited, [{ manufactureDate: '2024-01-01', quantity: 7 }], '7瓶', saleReturn.lines, returnEditing.roundsBatchesUp)
  expect(edited).toMatchObject({ quantity: 7, unitQuantity: 0.584 })
})

it.each([['from a sale', true, 'sale'], ['along with other goods', false, undefined]])('crates that come back %s can be counted: %s', (_, isOpen, billRelationId) => {
  const crates = { ...line, associatedFlag: true, billRelationId }
  expect(returnEditing.permits({} as Bill, crates, {}, crates).quantity).toBe(isOpen)
})
