import type { PricedUnit } from '../../lines/price'
import type { Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { chooseUnit, typeAmount, typeQuantity } from '../../line-editor/rules'
import { markGift, orderedLines, setPriceType } from './lines'

const unitList = [{ unitType: 0, unitName: '瓶', convertRelation: 1 }, { unitType: 1, unitName: '箱', convertRelation: 12 }]
const units = unitList.map((unit) => {
  const price = 2.5 * unit.convertRelation
  return { ...unit, unitConvert: unit.convertRelation, originalPrice: price, discountRate: 100, unitPrice: price, priceSource: '批发价' } as PricedUnit
})

function rowOf(unitQuantity: number) {
  const line = { id: '1', goodsId: '1', ...units[1], wholesalePrice: 36, goodsDetail: { baseInfo: {}, unitList }, quantity: '' } as unknown as Line
  const row = { line }
  typeQuantity(row, unitQuantity, orderedLines)
  return row
}

it('the order amounts follow the rounded quantity, a set price, the strategy and the unit', () => {
  const row = rowOf(0.1)
  expect(row.line).toMatchObject({ quantity: 2, unitQuantity: 0.167, receivedAmount: 5.01, preferentialAmount: 1 })

  typeQuantity(row, 2, orderedLines)
  setPriceType(row, 1, units)
  typeAmount(row, 'originalPrice', 27.005, orderedLines)
  expect(row.line).toMatchObject({ receivedAmount: 54.01, saleAmount: 54.01, preferentialAmount: 17.99, priceSource: '手工录入' })

  setPriceType(row, 0, units)
  expect(row.line).toMatchObject({ priceType: 0, originalAmount: 60, receivedAmount: 60, preferentialAmount: 12, priceSource: '批发价' })

  chooseUnit(row, units[0], orderedLines)
  expect(row.line).toMatchObject({ receivedAmount: 5, wholesalePrice: 2.5, preferentialAmount: 0 })
})

it('a gift is never owed, whatever is typed, until it is no gift any more', () => {
  const row = rowOf(2)
  markGift(row.line, true)
  typeAmount(row, 'unitAmount', 50, orderedLines)
  expect(row.line).toMatchObject({ unitAmount: 50, saleAmount: 0, receivedAmount: 0, preferentialAmount: 72 })

  markGift(row.line, false)
  expect(row.line).toMatchObject({ saleAmount: 50, receivedAmount: 50, saleSpecialCode: '1' })
})
