import type { Shipper } from '@/api/bill'
import { expect, it } from 'vitest'
import { objectionsTo, shareOut } from './shares'

function shippers(...rows: [shipperBy: string, deliveryRate: number | string][]) {
  return rows.map(([shipperBy, deliveryRate]) => ({ billId: '', shipperBy, shipperName: shipperBy, deliveryRate } as Shipper))
}

it.each([
  [[100]],
  [[50, 50]],
  [[34, 33, 33]],
  [[25, 25, 25, 25]],
])('shares out as %j', (shares) => {
  const typed = shippers(...shares.map((_, i): [string, number] => [String(i), 7]))
  expect(shareOut(typed).map(({ deliveryRate }) => deliveryRate)).toEqual(shares)
})

it.each([
  { case: 'too little', rows: shippers(['a', 60], ['b', 30]), wrong: [['', '占比之和不能少于100%'], ['', '占比之和不能少于100%']] },
  { case: 'too much, in typed texts', rows: shippers(['a', '60'], ['b', '50']), wrong: [['', '占比之和不能超过100%'], ['', '占比之和不能超过100%']] },
  { case: 'the same person twice', rows: shippers(['a', 50], ['b', 20], ['a', 30]), wrong: [['配送人不能重复', ''], ['', ''], ['配送人不能重复', '']] },
  { case: 'blanks', rows: shippers(['', 100], ['b', '']), wrong: [['请选择配送人', ''], ['', '请输入占比比例']] },
  { case: 'a share of nothing', rows: shippers(['a', 100], ['b', 0]), wrong: [['', ''], ['', '']] },
])('objects to $case', ({ rows, wrong }) => {
  expect(objectionsTo(rows).map(({ shipper, share }) => [shipper, share])).toEqual(wrong)
})
