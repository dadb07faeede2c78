import type { BarFacts } from './rules'
import { expect, it } from 'vitest'
import { barOf } from './rules'

const ALL = { departure: true, cancel_departure: true, delivery: true, cancel_delivery: true }
const NONE = { departure: false, cancel_departure: false, delivery: false, cancel_delivery: false }

it.each<[string, Partial<BarFacts>, string[], string?]>([
  ['a waiting delivery departs', { billState: 20 }, [], '出车'],
  ['nothing without the grant to depart', { billState: 20, may: NONE }, []],
  ['on the road', {}, ['取消出车', '对单缴款'], '配送完成'],
  ['the tenant settles in the office', { isSinglePayment: false }, ['取消出车'], '配送完成'],
  ['the user may not settle', { maySettle: false }, ['取消出车'], '配送完成'],
  ['the last button moves up for one that is missing', { may: { ...ALL, delivery: false } }, ['取消出车'], '对单缴款'],
  ['bill by bill', { pageType: 'payBill' }, ['按客户对账', '批量结算'], '配送完成'],
  ['in a batch', { pageType: 'settlement' }, ['全挂账'], '全资金'],
  ['no batch where the office settles', { pageType: 'settlement', isSinglePayment: false }, []],
  ['the statistics finish without a grant', { pageType: 'statistics', may: NONE }, ['退货清单'], '配送完成'],
  ['delivered', { billState: 22 }, ['取消配送', '配送统计'], '退货清单'],
  ['delivered, without grants', { billState: 22, may: NONE }, ['配送统计'], '退货清单'],
  ['void', { billState: 10 }, []],
])('%s', (_, facts, sub, main = undefined) => {
  const bar = barOf({ pageType: 'info', billState: 21, may: ALL, isSinglePayment: true, maySettle: true, ...facts })
  expect([bar.sub.map(({ text }) => text), bar.main?.text]).toEqual([sub, main])
})
