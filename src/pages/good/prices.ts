import type { GoodsPrice, GoodsUnit, UnitType } from '@/api/goods'
import type { PriceFormula, PriceType } from '@/api/priceType'
import type { CalcInput, CalcValue } from '@/common/utils/calc'
import { isNil } from 'es-toolkit'
import { WHOLESALE } from '@/api/priceType'
import { calc } from '@/common/utils/calc'
import { SMALL_TYPE } from './constants'
import { getUnitConvertRelation } from './units'

export type Price = GoodsPrice['price']
export type ShownType = Omit<PriceType, 'id'> & { id?: string }

export const PRICE = { decimal: 4, max: 10_000_000 }

export const COST: ShownType = { isFixed: true, fixedPricetypeId: '11', name: '成本价' }
export const PURCHASE: ShownType = { isFixed: true, fixedPricetypeId: '1', name: '参考采购价' }

/** The server works these out for stored goods: they are shown first, and never saved. */
export const WORKED_OUT: ShownType[] = [COST, { isFixed: true, fixedPricetypeId: '12', name: '最近采购价' }]

/** What goods are bought at has no margin. */
export const isBuying = ({ isFixed, fixedPricetypeId }: ShownType) => isFixed && ['1', '11', '12'].includes(String(fixedPricetypeId))

export function isOfType(row: GoodsPrice, type: ShownType): boolean {
  return type.isFixed ? String(row.fixedPricetypeId) === String(type.fixedPricetypeId) : row.pricetypeId === type.id
}

export function rowOf(rows: GoodsPrice[], type: ShownType, unitType: UnitType): GoodsPrice | undefined {
  return rows.find(row => row.unitType === unitType && isOfType(row, type))
}

/** 0 is no price. */
export const shownPrice = (price?: Price | null): Price => Number(price) ? price! : ''

/** In percent of the price; nothing unless both are there. */
export function marginText(price?: Price, base?: Price): string {
  return Number(price) && Number(base) ? `${calc(price).minus(base).div(price).times(100).to2()}%` : ''
}

const OPERATIONS = ['plus', 'minus', 'times', 'div'] as const

function operate(base: CalcInput, operand: PriceFormula['mathExprValue'], operator: PriceFormula['mathExprOperator']): CalcValue {
  const operation = OPERATIONS[operator ?? -1]
  return operation ? calc(base)[operation](operand || 0) : calc(base)
}

/** Dividing by 0 gives no price. */
function round(value: CalcValue, rule: number | null | undefined): Price {
  if (!Number.isFinite(value.toNum()))
    return ''
  if (rule === 0)
    return Math.round(value.toNum())
  return rule === 1 ? value.toFixed(1) : value.toFixedNum(rule ?? PRICE.decimal)
}

/** The price of one of the tenant's own types. It may come out below 0. */
export function calculateCustomPrices(base: CalcInput, operand: PriceFormula['mathExprValue'], operator: PriceFormula['mathExprOperator'], rule?: number | null): Price {
  return round(operate(base, operand, operator), rule)
}

const notBelowZero = (price: Price) => price === '' || Number(price) > 0 ? price : 0

function byFormula(row: GoodsPrice, small: CalcValue, convertRelation: number): Price {
  const { mathExprValue, mathExprOperator, unitPriceCalculationRule, piecePriceCalculationRule } = row
  return notBelowZero(row.unitType === SMALL_TYPE
    ? calculateCustomPrices(small, mathExprValue, mathExprOperator, unitPriceCalculationRule)
    : round(operate(small, mathExprValue, mathExprOperator).times(convertRelation), piecePriceCalculationRule))
}

/**
 * Sets the prices that follow from the one in `edited`, and gives their rows: those of its type in the
 * other units, and from a wholesale price also all of the tenant's own types.
 */
export function multiUnitcalculatePrices(edited: GoodsPrice, units: GoodsUnit[], rows: GoodsPrice[]): GoodsPrice[] {
  const convert = ({ unitType }: GoodsPrice) => getUnitConvertRelation(units, unitType) ?? 1
  const small = calc(edited.price).div(convert(edited))
  const isWholesale = edited.pricetypeName === WHOLESALE
  const led = rows.filter(row => row.pricetypeName === edited.pricetypeName || (isWholesale && !row.isFixed))
  for (const row of led) {
    if (isWholesale && (!row.isFixed || !isNil(row.mathExprOperator)))
      row.price = byFormula(row, small, convert(row))
    else if (row !== edited)
      row.price = small.times(convert(row)).to4()
  }
  return led
}
