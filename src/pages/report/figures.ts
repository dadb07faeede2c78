import type { Figure } from '@/api/reportModel'
import { calc } from '@/common/utils/calc'

/** 0 is a figure too. */
export const isPresent = (figure: Figure): figure is number | string => figure !== undefined && figure !== null && figure !== ''

/** 1234567.50 is 1,234,567.5. What is no number stays as it came. */
export function grouped(figure: number | string): string {
  if (Number.isNaN(Number(figure)))
    return String(figure)
  const [whole, ...decimals] = calc(figure).toFixed().split('.')
  return [whole.replace(/\B(?=(?:\d{3})+$)/g, ','), ...decimals].join('.')
}

export function sumOf(figures: Figure[]): number {
  return figures.reduce((sum, figure) => sum.plus(figure || 0), calc(0)).toNum()
}
