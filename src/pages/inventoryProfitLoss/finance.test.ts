import { describe, expect, it } from 'vitest'
import { edited, typeQuantity } from '@/bills/kinds/stock/lines'
import { BOTTLE, CASE, water } from '../../../tests/support/stock-line'
import { financeOf, newBearer } from './finance'
import { profitLossRules, rowRules } from './utils'

describe('a difference', () => {
  it.each([
    ['in the editor', profitLossRules, '-2', { quantity: -48, unitPrice: 29.628, unitAmount: -59.26, unitAssist: '-2箱' }],
    ['in the editor', profitLossRules, '0.5', { quantity: 12, unitAmount: 14.81 }],
    ['on a row', rowRules, '10', { quantity: 240, unitPrice: 29.63, unitAmount: 296.28 }],
  ])('%s', (_, rules, text, expected) => {
    const line = edited(water(BOTTLE), (copy) => {
      rules.changeUnit(copy, CASE)
      typeQuantity(copy, text, rules)
    })
    expect(line).toMatchObject(expected)
  })
})

describe('who gains and who bears', () => {
  it.each([
    [[10.1, -30.3, -0.2], [], [10.1, 30.5]],
    [[-30.3], ['10.1', ''], [0, 20.2, 10.1, null]],
    [[-30], ['40'], [0, -10, 40]],
    [[12], ['40'], [12, 0]],
  ])('of lines worth %j, with bearers of %j', (amounts, borne, expected) => {
    const lines = amounts.map(unitAmount => water(BOTTLE, { unitQuantity: Math.sign(unitAmount), unitAmount }))
    const bearers = borne.map(financeAmount => ({ ...newBearer(), financeAmount }))
    expect(financeOf(lines, bearers).map(({ financeAmount }) => financeAmount)).toEqual(expected)
  })
})
