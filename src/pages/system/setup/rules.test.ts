import { expect, it } from 'vitest'
import { amountText } from './amount'
import { searchObjection } from './searchObjection'
import { changesWith } from './sections'

it.each([
  ['isOpenDelivery', true, { isOpenDelivery: true, isOpenSinglePayment: true }],
  ['isOpenDelivery', false, { isOpenDelivery: false, isOpenDeliverySinglePayment: false }],
  ['openControlZeroAmount', false, { openControlZeroAmount: false, minZeroAmount: '0.00', maxZeroAmount: '10.00' }],
  ['isShowFreightAlightingFeeShare', false, { isShowFreightAlightingFeeShare: false }],
  ['negCostPriceCtrlType', 0, { negCostPriceCtrlType: 0 }],
])('%s set to %s changes what belongs to it', (key, value, changes) => {
  expect(changesWith(key, value)).toEqual(changes)
})

const DELAY = 'PC商品延迟搜索毫秒数范围为300-1000'
const LENGTH = 'PC商品搜索返回结果条数范围为10-9999'

it.each([
  ['300', '10', ''],
  [1000, 9999, ''],
  ['299', '9', DELAY],
  ['', '100', DELAY],
  ['1001', '100', DELAY],
  ['300', '9', LENGTH],
  ['300', '10000', LENGTH],
  ['300', '十', LENGTH],
])('judges a search after %s ms with %s results', (delaySearchGoods, searchGoodsResultLength, objection) => {
  expect(searchObjection({ delaySearchGoods, searchGoodsResultLength })).toBe(objection)
})

it.each([['5', '5.00'], ['1.005元', '1.01'], [0, '0.00'], ['abc', ''], ['', '']])('writes the amount "%s" as "%s"', (typed, text) => {
  expect(amountText(typed)).toBe(text)
})
