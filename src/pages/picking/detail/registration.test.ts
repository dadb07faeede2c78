import { expect, it } from 'vitest'
import { objectionTo, wholePercent } from './registration'

it.each<[[picker: string, typed: string][], string]>([
  [[['a', '66.5'], ['b', '33.4']], ''],
  [[['a', '50'], ['b', '49']], '拣货比例合计应为100%'],
  [[['a', '60'], ['', '40']], '第2个拣货人为空'],
  [[['a', ''], ['', '100']], '第1个拣货比例为空'],
  [[['a', '110'], ['b', '-10']], '第2个拣货比例为空'],
])('pickers %j', (pickers, objection) => {
  expect(objectionTo(pickers.map(([pickingBy, typed]) => ({ pickingBy, pickingRate: wholePercent(typed) })))).toBe(objection)
})
