import type { GoodsDisplaySetting, SaleRankingSetting } from './constants'
import type { Figure, Figures } from '@/api/reportModel'
import type { Period } from '@/components/public/range-buttons/period'
import { chunk } from 'es-toolkit'
import { sumOf } from '@/bills/lines/sum'
import { calc } from '@/common/utils/calc'
import { datesOf } from '@/components/public/range-buttons/period'
import { SALE, SALE_RETURN } from './constants'

export function rankingCondition({ dateKind, billState, saleType }: SaleRankingSetting, period: Period) {
  return {
    ...datesOf(period, ''),
    dateType: dateKind,
    states: billState,
    sale: Number(saleType.includes(SALE)),
    saleReturn: Number(saleType.includes(SALE_RETURN)),
  }
}

interface Leader {
  name: string
  value: number
}

/** The leading entries, and what is left of the total for all the others. */
export function pieOf(rows: Figures[], field: string, count: number, total: Figure): Leader[] {
  const leaders = rows.slice(0, count).map(row => ({ name: String(row[field] ?? ''), value: Number(row.saleAmount) }))
  const rest = calc(total || 0).minus(sumOf(leaders.map(({ value }) => value))).toNum()
  return rows.length > count ? [...leaders, { name: '其他', value: rest }] : leaders
}

const LINE = 20

export function tooltipOf({ name, value }: Leader): string {
  return [...chunk([...name], LINE).map(line => line.join('')), `销售金额: ${value}`].join('\n')
}

export function codeLine(row: Figures, { showBarCode, showCode, showSpecs }: GoodsDisplaySetting): string {
  return [showBarCode && row.smallUnitBarcode, showCode && row.goodsCode, showSpecs && row.goodsSpecs].filter(Boolean).join(' ')
}
