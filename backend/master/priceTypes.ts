import type { PriceType } from '@/api/priceType'
import { rounded, times } from '../kit/amounts'
import { idOf } from '../kit/make'

const MINUS = 1
const TIMES = 2

interface SampleType extends PriceType {
  /** How the prices of the sample goods follow from their wholesale prices. */
  factor?: number
}

type Rule = Omit<SampleType, 'id' | 'name'>

function formula(mathExprOperator: number, mathExprValue: number, decimals = 2) {
  return { mathExprOperator, mathExprValue, unitPriceCalculationRule: decimals, piecePriceCalculationRule: decimals }
}

const rules = {
  参考采购价: { isFixed: true, fixedPricetypeId: '1', factor: 0.8 },
  底价: { isFixed: true, fixedPricetypeId: '2', factor: 0.85 },
  批发价: { isFixed: true, fixedPricetypeId: '3', ...formula(TIMES, 1, 4) },
  参考零售价: { isFixed: true, fixedPricetypeId: '4', factor: 1.3 },
  餐饮价: { isFixed: false, ...formula(TIMES, 1.05) },
  团购价: { isFixed: false, ...formula(TIMES, 0.95) },
  清仓价: { isFixed: false, ...formula(MINUS, 5) },
} satisfies Record<string, Rule>

export type PriceTypeName = keyof typeof rules

export const priceTypes = Object.entries<Rule>(rules).map(([name, rule]): SampleType => ({ ...rule, id: idOf('price type', name), name }))

export function priceTypeNamed(name: PriceTypeName): PriceType {
  return priceTypes.find(type => type.name === name)!
}

export function samplePrice({ factor, mathExprOperator, mathExprValue }: SampleType, wholesale = 0): number {
  const operand = factor ?? Number(mathExprValue)
  return mathExprOperator === MINUS ? Math.max(0, rounded(wholesale - operand)) : times(2, wholesale, operand)
}
