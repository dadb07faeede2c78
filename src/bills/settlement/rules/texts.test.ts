import type { Typed } from '../types'
import type { BusiSetup } from '@/common/types'
import { expect, it } from 'vitest'
import { amountText, balanceText, eraseText, offsetText, restText } from './texts'

const receivable = { word: '应收金额', bound: 'both' as const }

it.each<[Typed, due: number, string]>([
  [100, 100, ''],
  [0, 100, ''],
  ['100.01', 100, '结算金额不能大于应收金额'],
  [-1, 100, '结算金额与应收金额须同向'],
  [-50, -50, ''],
  [-50.01, -50, '结算金额不能小于应收金额'],
  [1, -50, '结算金额与应收金额须同向'],
  [1, 0, '结算金额不能大于应收金额'],
])('judges a single payment of %s for %s', (amount, due, text) => {
  expect(amountText(amount, due, receivable, true)).toBe(text)
})

it.each<['signed' | 'absolute', Typed, balance: Typed, isEnough: boolean]>([
  ['signed', -50, 300, true],
  ['signed', -10, -20, true],
  ['signed', -30, -20, false],
  ['signed', 5, -20, true],
  ['signed', 0.01, undefined, false],
  ['signed', '-', undefined, true],
  ['absolute', -150, 100, false],
  ['absolute', 40, -50, true],
])('compares %s: %s with a balance of %s', (compare, amount, balance, isEnough) => {
  expect(balanceText(amount, balance, { compare, short: '不足' })).toBe(isEnough ? '' : '不足')
})

it.each<[string, 'signed' | 'absolute', amounts: number[], due: number, string]>([
  ['none', 'signed', [], 100, '请选择冲抵单据'],
  ['just enough', 'signed', [70, 30], 100, ''],
  ['a cent too much', 'signed', [70, 30.01], 100, '冲抵金额不能大于应收金额'],
  ['some that cancel out', 'signed', [5, -5], -10, ''],
  ['negative ones, with their signs', 'signed', [-50], -40, ''],
  ['negative ones, without', 'absolute', [-50], -40, '冲抵金额不能大于应收金额'],
])('judges other bills: %s', (_, offsetCompare, amounts, due, text) => {
  const lines = amounts.map(paymentAmount => ({ paymentType: 4, paymentAmount }))
  expect(offsetText(lines, due, { word: '应收金额', offsetCompare })).toBe(text)
})

const limited: BusiSetup = { openControlZeroAmount: true, minZeroAmount: 0, maxZeroAmount: 5 }

it.each<[odd: Typed, total: number, setup: BusiSetup | undefined, string]>([
  [20, 100, undefined, ''],
  [100, 100, undefined, ''],
  [100.01, 100, undefined, '抹零前后金额须同向'],
  [-100.01, -100, undefined, '抹零前后金额须同向'],
  [-1, 0, undefined, '抹零前后金额须同向'],
  ['-', 100, limited, ''],
  [5, 100, limited, ''],
  [6, 100, limited, '不能大于5'],
  [-1, 100, limited, '不能小于0'],
  [-1, 100, { openControlZeroAmount: true }, '不能小于0'],
  [99, 100, { openControlZeroAmount: true }, ''],
])('lets %s off %s or says why not', (odd, total, setup, text) => {
  expect(eraseText(odd, total, setup)).toBe(text)
})

it.each([
  [40.5, 100, '挂账金额：￥40.5'],
  [-359.08, 100, '超出金额：￥359.08'],
  [-20, -50, '挂账金额：￥-20'],
  [0.5, -50, '超出金额：￥0.5'],
])('tells the rest %s of %s', (rest, due, text) => {
  expect(restText('挂账金额', rest, due)).toBe(text)
})
