import type { BaseFigures, CommissionSummary } from '@/api/commission'

/** What a commission can be paid on, and the fields that tell of it. */
export interface Base {
  code: number
  label: string
  figure: keyof BaseFigures
  commission: keyof CommissionSummary
  ranking: keyof CommissionSummary
  gap: keyof CommissionSummary
}

export const SETTLED: Base = {
  code: 4,
  label: '结算金额',
  figure: 'saleSettleAmount',
  commission: 'commSaleSettleAmount',
  ranking: 'settleAmountRanking',
  gap: 'settleAmountDifferAmount',
}

export const QUANTITY: Base = {
  code: 3,
  label: '数量',
  figure: 'saleQuantity',
  commission: 'commSaleQuantityAmount',
  ranking: 'quantityAmountRanking',
  gap: 'quantityAmountDifferAmount',
}

export const BASES: Base[] = [
  { code: 1, label: '销售金额', figure: 'saleAmount', commission: 'commSaleAmount', ranking: 'amountRanking', gap: 'amountDifferAmount' },
  SETTLED,
  {
    code: 2,
    label: '毛利',
    figure: 'saleGrossProfitAmount',
    commission: 'commSaleGrossProfitAmount',
    ranking: 'grossProfitAmountRanking',
    gap: 'grossProfitAmountDifferAmount',
  },
  QUANTITY,
]

export function figureText(figures: BaseFigures, base?: Base): string {
  return `${base === QUANTITY ? '' : '¥'}${(base && figures[base.figure]) ?? 0}`
}
