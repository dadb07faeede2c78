import { calc } from '@/common/utils/calc'

/** 1234567.50 is 1,234,567.5. What is no number stays as it came. */
export function grouped(figure: number | string): string {
  if (Number.isNaN(Number(figure)))
    return String(figure)
  const [whole, ...decimals] = calc(figure).toFixed().split('.')
  return [whole.replace(/\B(?=(?:\d{3})+$)/g, ','), ...decimals].join('.')
}
