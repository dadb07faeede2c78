import type { TreeOptions } from './tree'
import type { Category } from '@/api/category'
import { expect, it } from 'vitest'
import { toArray } from '@/common/utils/tree'
import { offered } from './tree'

const node = (code: string, children: Category[] = []) => ({ code, children }) as Category
const ITEMS = [node('5', [node('51'), node('52', [node('521')])]), node('5', [node('53')]), node('6', [node('52')])]

it.each<[string, TreeOptions, string]>([
  ['all', {}, '5 51 52 521 5 53 6 52'],
  ['no income', { excludeIncome: true, isNotViewMainBusinessCostExpense: true }, '6 52'],
  ['no costs of the main business', { isNotViewMainBusinessCostExpense: true }, '5 51 5 53 6 52'],
  ['all of another tree', { categoryCode: 'department', excludeIncome: true }, '5 51 52 521 5 53 6 52'],
])('offers %s', (_, options, codes) => {
  const offer = offered(ITEMS, { categoryCode: 'financeIncomeExpenditure', ...options })
  expect(toArray(offer).map(({ code }) => code).join(' ')).toBe(codes)
})
