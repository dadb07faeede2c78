import type { BatchQuantity } from '@/api/billModel'
import type { BatchRequest } from '@/components/business/biz-batch-select/request'
import { expect, it } from 'vitest'
import { getUnitInfo } from '@/common/utils/unit'
import { enteredRows, objectionTo, quantitiesOf, stockRows, sumOf } from './batches'

const goodsDetail = {
  baseInfo: {},
  unitList: [
    { unitType: 0 as const, unitName: '瓶', convertRelation: 1 },
    { unitType: 2 as const, unitName: '盒', convertRelation: 6 },
    { unitType: 1 as const, unitName: '箱', convertRelation: 24 },
  ],
}
const units = getUnitInfo({ goodsDetail })
const MAY = '2024-05-01'
const JUNE = '2024-06-01'

const of = (manufactureDate: string, quantity: number): BatchQuantity => ({ manufactureDate, quantity })

function request(quantity: number, fields: Partial<BatchRequest> = {}): BatchRequest {
  const good = { id: '1', goodsId: '2', goodsDetail, unitType: 1 as const, unitQuantity: quantity / 24, quantity, unitAssist: '' }
  return { good, showDetail: false, stockIn: true, baseUrl: '', isSumQuantity: false, validateData: [], ...fields }
}

it('adds up what is typed in several units', () => {
  const typed = quantitiesOf([
    { manufactureDate: MAY, parts: { bigUnitQuantity: '1' } },
    { manufactureDate: JUNE, parts: { middleUnitQuantity: '3', smallUnitQuantity: '6', bigUnitQuantity: '-' } },
  ], units)
  expect(typed).toEqual([of(MAY, 24), of(JUNE, 24)])
  expect(sumOf(typed)).toBe(48)
  const rows = [{ manufactureDate: MAY, parts: { smallUnitQuantity: '5' } }, { manufactureDate: JUNE, parts: { smallUnitQuantity: '-5' } }]
  expect(quantitiesOf(rows, units, true), 'of a loss').toEqual([of(MAY, -5), of(JUNE, -5)])
})

it('begins with what the line was split into', () => {
  const earlier = [of(MAY, 33), of('2020-01-01', 5)]
  expect(quantitiesOf(enteredRows(earlier, units), units)).toEqual(earlier)
  const stock = [JUNE, MAY, MAY].map(manufactureDate => ({ manufactureDate, availableStockQtyAssist: '9箱' }))
  expect(quantitiesOf(stockRows(stock, earlier, units), units)).toEqual([of(JUNE, 0), of(MAY, 33), of(MAY, 0)])
})

const delivered = { validateData: [of(MAY, 30)] }
const returned = { validateData: [of(MAY, -30)] }

it.each<[BatchQuantity[], BatchRequest, string | undefined]>([
  [[of(MAY, 24), of(JUNE, 24)], request(48, { isSumQuantity: true }), undefined],
  [[of(MAY, 47)], request(48, { isSumQuantity: true }), '批次数量合计必须与开单数量一致'],
  [[of(MAY, 47)], request(48), undefined],
  [[of(MAY, 0)], request(48), '批次信息未填写完整'],
  [[of('', 5)], request(48), '批次信息未填写完整'],
  [[], request(48, { stockIn: false }), undefined],
  [[of(MAY, -30), of(JUNE, 6)], request(-24), '指定批次数量均不能大于0'],
  [[of(MAY, 6)], request(-24, { stockIn: false }), '指定批次数量均不能大于0'],
  [[of(MAY, 20), of(MAY, 10)], request(30, delivered), undefined],
  [[of(MAY, 20), of(MAY, 11)], request(31, delivered), '批次【2024-05-01】的合计数量不能超过1箱1盒'],
  [[of(MAY, -1)], request(30, delivered), '批次【2024-05-01】的合计数量不能小于0'],
  [[of(MAY, 5), of(JUNE, 5)], request(10, delivered), '批次【2024-06-01】不在有效范围内'],
  [[of(MAY, -31)], request(-31, returned), '批次【2024-05-01】的合计数量不能超过-1箱-1盒'],
  [[of(MAY, 1)], request(-31, returned), '批次【2024-05-01】的合计数量不能大于0'],
])('answers %j', (batches, wanted, objection) => {
  expect(objectionTo(batches, wanted, units)).toBe(objection)
})
